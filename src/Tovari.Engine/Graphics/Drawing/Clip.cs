using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The visible rectangle of a panel, limited by the clips of the panels around it. Geometry is cut at its edges when it is added to a
/// <see cref="DrawList"/>, so clipping never splits a batch.
/// </summary>
public sealed class Clip
{
    private readonly List<Plane> edges = [];

    /// <summary>A point is hidden if it is on the negative side of any of these planes.</summary>
    internal ReadOnlySpan<Plane> Edges => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(edges);

    /// <summary>
    /// Sets the rectangle, in the panel's local space. The outer clip is copied, so call this again after the outer clip has changed.
    /// </summary>
    public void Set(in Matrix4x4 localToWorld, Vector2 min, Vector2 max, Clip? outer = null)
    {
        edges.Clear();
        if (outer != null)
            edges.AddRange(outer.edges);
        var right = Vector3.TransformNormal(Vector3.UnitX, localToWorld);
        var up = Vector3.TransformNormal(Vector3.UnitY, localToWorld);
        var away = Vector3.Cross(right, up);
        AddOppositeEdges(Vector3.Cross(up, away), new Vector3(min, 0), new Vector3(max, 0), localToWorld);
        AddOppositeEdges(Vector3.Cross(away, right), new Vector3(min, 0), new Vector3(max, 0), localToWorld);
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

    /// <summary>Adds the two opposite edges of one axis. If the panel is scaled to 0, nothing is visible.</summary>
    private void AddOppositeEdges(Vector3 inwards, Vector3 min, Vector3 max, in Matrix4x4 localToWorld)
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
