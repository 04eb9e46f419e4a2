using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// The curved surface of a roof, in coordinates along and across its ridge. With a "gable" of 0, all four sides slope. With 1, the two ends are walls
/// up to the ridge. With values in between, each end is a wall above a slope, as on palaces.
/// </summary>
internal sealed class RoofShape
{
    /// <summary>Number of short lines that approximate each curve from the ridge to the eaves. The eaves have twice as many.</summary>
    public const int CurveSteps = 10;

    private readonly Vector3 baseCenter;
    private readonly float height;

    /// <summary>How much the slopes sag: 0 for straight slopes; with 1, they are horizontal at the eaves.</summary>
    private readonly float curve;

    private readonly float cornerLift;

    public RoofShape(BuildingPart part, Vector3 baseCenter, Vector3 size)
    {
        (this.baseCenter, height) = (baseCenter, size.Z);
        IsRidgeAlongX = part.HasAttribute("along") ? part.GetAttribute("along") == "x" : size.X >= size.Y;
        EavesWidth = part.Read("eaves", 0.4f);
        curve = part.Read("curve", 0.5f);
        cornerLift = part.Read("lift", 0.28f);
        GableShare = part.GetAttribute("style") switch { "gable" => 1, "palace" => 0.6f, _ => part.Read("gable", 0f) };
        HalfRim = SwapAxesIfRidgeAlongY(new Vector2(size.X, size.Y)) / 2 + new Vector2(EavesWidth);
        HalfRidge = part.HasAttribute("top")
            ? SwapAxesIfRidgeAlongY(part.Read("top", Vector2.Zero)) / 2
            : new Vector2(Math.Max(0.02f, GableShare >= 1 ? HalfRim.X : HalfRim.X - HalfRim.Y * (1 - GableShare)), 0);
    }

    public bool IsRidgeAlongX { get; }

    public float EavesWidth { get; }

    /// <summary>How far the walls at both ends reach down from the ridge: 0 for no walls, 1 for walls down to the eaves.</summary>
    public float GableShare { get; }

    /// <summary>Half the size of the roof including its eaves, along and across the ridge.</summary>
    public Vector2 HalfRim { get; }

    /// <summary>Half the size of the top, along and across the ridge: a line, or an area for the next storey.</summary>
    public Vector2 HalfRidge { get; }

    /// <summary>Converts a size from x and y to along and across the ridge, and back.</summary>
    public Vector2 SwapAxesIfRidgeAlongY(Vector2 size) => IsRidgeAlongX ? size : new Vector2(size.Y, size.X);

    public Vector3 GetPoint(float along, float across, float up) => baseCenter + (IsRidgeAlongX ? new Vector3(along, across, up) : new Vector3(across, along, up));

    /// <summary>Returns a point on a slope: from -1 to 1 parallel to the eaves, and down from 0 (the ridge) to 1 (the eaves).</summary>
    /// <param name="side">-1 for the near slope, 1 for the far one.</param>
    /// <param name="isAtRidgeEnd">Whether the slope is one of the two at the ends of the ridge.</param>
    public Vector3 GetSlopePoint(float side, float along, float down, bool isAtRidgeEnd)
    {
        var half = GetHalfSize(down);
        // The corners of the eaves curve upwards and slightly outwards.
        var corner = MathF.Pow(Math.Abs(along), 3.4f);
        var up = GetHeight(down) + cornerLift * corner * down * down * down;
        var flare = 1 + 0.05f * cornerLift * corner * down;
        return isAtRidgeEnd ? GetPoint(side * half.X * flare, along * half.Y * flare, up) : GetPoint(along * half.X * flare, side * half.Y * flare, up);
    }

    public float GetHeight(float down) => height * (1 - down) * (1 - curve * down);

    /// <summary>Returns half the size of the roof at a height, along and across the ridge.</summary>
    /// <param name="down">From 0 (the ridge) to 1 (the eaves).</param>
    public Vector2 GetHalfSize(float down)
        => new(down <= GableShare ? HalfRidge.X : HalfRidge.X + (HalfRim.X - HalfRidge.X) * (down - GableShare) / (1 - GableShare), HalfRidge.Y + (HalfRim.Y - HalfRidge.Y) * down);

    /// <summary>Returns the outline of a slope, beginning at the upper edge.</summary>
    public IEnumerable<Vector3> GetSlopeOutline(float side, bool isAtRidgeEnd)
    {
        var from = isAtRidgeEnd ? GableShare : 0;
        for (var i = 0; i <= CurveSteps; i++)
            yield return GetSlopePoint(side, 1, from + (1 - from) * i / CurveSteps, isAtRidgeEnd);
        for (var i = CurveSteps - 1; i >= -CurveSteps; i--)
            yield return GetSlopePoint(side, (float)i / CurveSteps, 1, isAtRidgeEnd);
        for (var i = CurveSteps - 1; i >= 0; i--)
            yield return GetSlopePoint(side, -1, from + (1 - from) * i / CurveSteps, isAtRidgeEnd);
    }

    /// <summary>Returns the lower edge of a slope on the near side.</summary>
    /// <param name="up">The height of the line above that edge, in cells.</param>
    public IEnumerable<Vector3> GetEavesLine(bool isAtRidgeEnd, float up)
        => Enumerable.Range(-CurveSteps, CurveSteps * 2 + 1).Select(i => GetSlopePoint(-1, (float)i / CurveSteps, 1, isAtRidgeEnd) + new Vector3(0, 0, up));

    /// <summary>Returns a line straight down a slope, at a fixed distance from its middle.</summary>
    public IEnumerable<Vector3> GetTileLine(float side, float distanceFromMiddle, bool isAtRidgeEnd)
    {
        var from = isAtRidgeEnd ? GableShare : 0;
        for (var step = 0; step <= CurveSteps; step++)
        {
            var down = from + (1 - from) * step / CurveSteps;
            var half = isAtRidgeEnd ? GetHalfSize(down).Y : GetHalfSize(down).X;
            // Near the ridge, the slope can be too narrow for the line.
            if (half >= Math.Abs(distanceFromMiddle) - 0.001f)
                yield return GetSlopePoint(side, distanceFromMiddle / half, down, isAtRidgeEnd);
        }
    }

    /// <summary>Returns the edge from the ridge to a corner, projected to the screen.</summary>
    public Vector2[] GetHip(int side, int along)
        => [.. Enumerable.Range(0, CurveSteps + 1).Select(i => FieldProjection.Project(GetSlopePoint(side, along, (float)i / CurveSteps, false)))];
}
