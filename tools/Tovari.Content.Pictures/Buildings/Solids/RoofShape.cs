using System.Numerics;

namespace Tovari.Content;

/// <summary>
/// The curved surface of a roof, in coordinates along and across its ridge. With a "gable" of 0, all four sides slope.
/// With 1, the two ends are walls up to the ridge. In between, the ends slope below and are walls above, as on palaces.
/// </summary>
internal sealed class RoofShape
{
    public const int Steps = 10;

    private readonly Vector3 foot;
    private readonly float height;
    private readonly float curve;
    private readonly float lift;

    public RoofShape(BuildingPart part, Vector3 foot, Vector3 size)
    {
        (this.foot, height) = (foot, size.Z);
        IsAlongX = part.HasAttribute("along") ? part.GetText("along") == "x" : size.X >= size.Y;
        EavesWidth = part.Read("eaves", 0.4f);
        curve = part.Read("curve", 0.5f);
        lift = part.Read("lift", 0.28f);
        GableShare = part.GetText("style") switch { "gable" => 1, "palace" => 0.6f, _ => part.Read("gable", 0f) };
        HalfRim = SwapAxes(new Vector2(size.X, size.Y)) / 2 + new Vector2(EavesWidth);
        HalfRidge = part.HasAttribute("top")
            ? SwapAxes(part.Read("top", Vector2.Zero)) / 2
            : new Vector2(Math.Max(0.02f, GableShare >= 1 ? HalfRim.X : HalfRim.X - HalfRim.Y * (1 - GableShare)), 0);
    }

    public bool IsAlongX { get; }

    public float EavesWidth { get; }

    /// <summary>How far the walls at both ends reach down from the ridge: 0 for no walls, 1 for walls down to the eaves.</summary>
    public float GableShare { get; }

    /// <summary>Half the size of the roof including its eaves, along and across the ridge.</summary>
    public Vector2 HalfRim { get; }

    /// <summary>Half the size of the top, along and across: a line, or an area for the next storey.</summary>
    public Vector2 HalfRidge { get; }

    /// <summary>Converts a size from x and y to along and across the ridge, and back.</summary>
    public Vector2 SwapAxes(Vector2 size) => IsAlongX ? size : new Vector2(size.Y, size.X);

    public Vector3 GetPoint(float along, float across, float up) => foot + (IsAlongX ? new Vector3(along, across, up) : new Vector3(across, along, up));

    /// <summary>Returns a point on a slope: along from -1 to 1, down from 0 (the ridge) to 1 (the eaves).</summary>
    /// <param name="side">-1 for the near slope, 1 for the far one.</param>
    /// <param name="isEnd">Whether the slope is one of the two at the ends of the ridge.</param>
    public Vector3 GetSlopePoint(float side, float along, float down, bool isEnd)
    {
        var half = GetHalfSize(down);
        var corner = MathF.Pow(Math.Abs(along), 3.4f);
        var up = GetHeight(down) + lift * corner * down * down * down;
        var flare = 1 + 0.05f * lift * corner * down;
        return isEnd ? GetPoint(side * half.X * flare, along * half.Y * flare, up) : GetPoint(along * half.X * flare, side * half.Y * flare, up);
    }

    public float GetHeight(float down) => height * (1 - down) * (1 - curve * down);

    public Vector2 GetHalfSize(float down)
        => new(down <= GableShare ? HalfRidge.X : HalfRidge.X + (HalfRim.X - HalfRidge.X) * (down - GableShare) / (1 - GableShare), HalfRidge.Y + (HalfRim.Y - HalfRidge.Y) * down);

    /// <summary>Returns the outline of a slope, beginning at the upper edge.</summary>
    public IEnumerable<Vector3> GetSlopeOutline(float side, bool isEnd)
    {
        var from = isEnd ? GableShare : 0;
        for (var i = 0; i <= Steps; i++)
            yield return GetSlopePoint(side, 1, from + (1 - from) * i / Steps, isEnd);
        for (var i = Steps - 1; i >= -Steps; i--)
            yield return GetSlopePoint(side, (float)i / Steps, 1, isEnd);
        for (var i = Steps - 1; i >= 0; i--)
            yield return GetSlopePoint(side, -1, from + (1 - from) * i / Steps, isEnd);
    }

    /// <summary>Returns the lower edge of a slope on the near side.</summary>
    public IEnumerable<Vector3> GetEavesLine(bool isEnd, float up)
        => Enumerable.Range(-Steps, Steps * 2 + 1).Select(i => GetSlopePoint(-1, (float)i / Steps, 1, isEnd) + new Vector3(0, 0, up));

    /// <summary>Returns a line straight down a slope, at a fixed distance from its middle.</summary>
    public IEnumerable<Vector3> GetTileLine(float side, float at, bool isEnd)
    {
        var from = isEnd ? GableShare : 0;
        for (var step = 0; step <= Steps; step++)
        {
            var down = from + (1 - from) * step / Steps;
            var half = isEnd ? GetHalfSize(down).Y : GetHalfSize(down).X;
            if (half >= Math.Abs(at) - 0.001f)
                yield return GetSlopePoint(side, at / half, down, isEnd);
        }
    }

    /// <summary>Returns the edge from the ridge to a corner, projected to the screen.</summary>
    public Vector2[] GetHip(int side, int along)
        => [.. Enumerable.Range(0, Steps + 1).Select(i => FieldProjection.Project(GetSlopePoint(side, along, (float)i / Steps, false)))];
}
