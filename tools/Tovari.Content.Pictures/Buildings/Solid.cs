using System.Numerics;

namespace Tovari.Content;

/// <summary>A part of a building that occupies space on the ground or on another solid.</summary>
internal abstract class Solid(BuildingPart part, Vector3 baseCenter, Vector3 size)
{
    public BuildingPart Part { get; } = part;

    public Vector3 BaseCenter { get; } = baseCenter;

    public Vector3 Size { get; } = size;

    public Vector3 Min => BaseCenter - new Vector3(Size.X / 2, Size.Y / 2, 0);

    public Vector3 Max => BaseCenter + new Vector3(Size.X / 2, Size.Y / 2, Size.Z);

    /// <summary>The size of the area on top that other solids can stand on.</summary>
    public virtual Vector2 TopSize => new(Size.X, Size.Y);

    /// <summary>The main colour. Its line tone is used for the thin outline of the solid.</summary>
    public abstract Paint Paint { get; }

    /// <summary>The doors, windows, signs, hangings and free drawings on this solid.</summary>
    public List<BuildingPart> Fittings { get; } = [];

    /// <summary>The solid below this one; null if only the ground is below.</summary>
    public Solid? Ground { get; set; }

    /// <summary>How far the eaves project, in cells; 0 for solids without eaves.</summary>
    public virtual float EavesWidth => 0;

    /// <summary>Height of the upper part of the walls that is in the shade of the eaves, in cells.</summary>
    public float EavesShadeHeight { get; set; }

    /// <summary>The solids whose shadows fall on this one.</summary>
    public List<Solid> SolidsOnTop { get; } = [];

    /// <summary>Overrides the drawing order: a solid with a higher value is drawn in front of one with a lower value.</summary>
    public float DrawingOrder { get; } = part.Read("order", 0f);

    public abstract void Draw(SolidSvgWriter pen);

    /// <summary>The corners of the volume that casts the shadow.</summary>
    public virtual IEnumerable<Vector3> ShadowCorners => GetCorners(Min, Max);

    /// <summary>Returns 12 points on a horizontal circle around the centre.</summary>
    protected IEnumerable<Vector3> GetCircle(float radius, float up)
        => Enumerable.Range(0, 12).Select(i => BaseCenter + new Vector3(MathF.Cos(i * MathF.Tau / 12) * radius, MathF.Sin(i * MathF.Tau / 12) * radius, up));

    protected static IEnumerable<Vector3> GetCorners(Vector3 min, Vector3 max)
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
