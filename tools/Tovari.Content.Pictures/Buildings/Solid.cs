using System.Numerics;

namespace Tovari.Content;

/// <summary>Something that stands on the ground, or on another solid, and takes room there.</summary>
/// <param name="foot">The middle of its foot.</param>
internal abstract class Solid(BuildingPart part, Vector3 foot, Vector3 size)
{
    public BuildingPart Part { get; } = part;

    public Vector3 Foot { get; } = foot;

    public Vector3 Size { get; } = size;

    public Vector3 Min => Foot - new Vector3(Size.X / 2, Size.Y / 2, 0);

    public Vector3 Max => Foot + new Vector3(Size.X / 2, Size.Y / 2, Size.Z);

    /// <summary>How much room there is for what stands on it.</summary>
    public virtual Vector2 TopSize => new(Size.X, Size.Y);

    /// <summary>The paint of its inner outline.</summary>
    public abstract Paint Paint { get; }

    /// <summary>What is fixed to its walls.</summary>
    public List<BuildingPart> Fittings { get; } = [];

    /// <summary>What it stands on; nothing for the field itself.</summary>
    public Solid? Ground { get; set; }

    /// <summary>How far it reaches out over what it stands on.</summary>
    public virtual float Eaves => 0;

    /// <summary>How far the eaves above shade its walls.</summary>
    public float Shaded { get; set; }

    /// <summary>What stands on it and throws shadows there.</summary>
    public List<Solid> Above { get; } = [];

    /// <summary>Decides between two that take the same room.</summary>
    public float Near { get; } = part.Read("near", 0f);

    public abstract void Draw(SolidPen pen);

    /// <summary>Where its shadow falls on what lies at the height of its foot.</summary>
    public virtual IEnumerable<Vector3> ShadowCorners => Corners(Min, Max);

    /// <summary>Points round its middle.</summary>
    protected IEnumerable<Vector3> Ring(float radius, float up)
        => Enumerable.Range(0, 12).Select(i => Foot + new Vector3(MathF.Cos(i * MathF.Tau / 12) * radius, MathF.Sin(i * MathF.Tau / 12) * radius, up));

    protected static IEnumerable<Vector3> Corners(Vector3 min, Vector3 max)
    {
        foreach (var z in new[] { min.Z, max.Z })
        {
            yield return new(min.X, min.Y, z);
            yield return new(max.X, min.Y, z);
            yield return new(max.X, max.Y, z);
            yield return new(min.X, max.Y, z);
        }
    }
}
