using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle in the frame of a panel, however the panel is turned and scaled, inside those around it. What is added
/// with it to a <see cref="DrawList"/> is cut at its edges, so clipping never splits a batch.
/// </summary>
public sealed class Clip
{
    private readonly List<Plane> edges = [];

    /// <summary>The planes whose positive sides together are what can be seen.</summary>
    internal ReadOnlySpan<Plane> Edges => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(edges);

    /// <summary>Sets the rectangle. The outer clip is copied: set the inner ones again after it changed.</summary>
    public void Set(in Matrix4x4 localToWorld, Vector2 min, Vector2 max, Clip? outer = null)
    {
        edges.Clear();
        if (outer != null)
            edges.AddRange(outer.edges);
        var right = Vector3.TransformNormal(Vector3.UnitX, localToWorld);
        var up = Vector3.TransformNormal(Vector3.UnitY, localToWorld);
        var away = Vector3.Cross(right, up);
        AddEdge(Vector3.Cross(up, away), new Vector3(min, 0), new Vector3(max, 0), localToWorld);
        AddEdge(Vector3.Cross(away, right), new Vector3(min, 0), new Vector3(max, 0), localToWorld);
    }

    public bool Contains(Vector3 world)
    {
        foreach (ref readonly var edge in Edges)
        {
            if (Plane.DotCoordinate(edge, world) < 0)
                return false;
        }
        return true;
    }

    /// <summary>The two sides that face each other along one axis. A panel squeezed to nothing shows nothing.</summary>
    private void AddEdge(Vector3 inwards, Vector3 min, Vector3 max, in Matrix4x4 localToWorld)
    {
        var length = inwards.Length();
        if (length < 1e-20f)
        {
            edges.Add(new Plane(Vector3.Zero, -1));
            return;
        }
        var normal = inwards / length;
        edges.Add(new Plane(normal, -Vector3.Dot(normal, Vector3.Transform(min, localToWorld))));
        edges.Add(new Plane(-normal, Vector3.Dot(normal, Vector3.Transform(max, localToWorld))));
    }
}
