using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Creates the quads of a sprite that fills a rectangle in the object's local x-y plane. The corners of rectangular quads are in the order bottom
/// left, top left, top right, bottom right.
/// </summary>
public static class SpriteShapes
{
    /// <summary>If a sprite would need more tiles, nothing is drawn, because its size or that of the rectangle must be wrong.</summary>
    private const int MaxTiles = 10_000;

    public static void Add(Quads to, in SpriteArea area, SpriteMode mode, SpriteFill side, float amount)
    {
        switch (mode)
        {
            case SpriteMode.Simple:
                AddSimple(to, area);
                break;
            case SpriteMode.Sliced:
                AddSliced(to, area, area.Sprite.PixelsPerUnit);
                break;
            case SpriteMode.Tiled:
                AddTiled(to, area, area.Sprite.PixelsPerUnit);
                break;
            case SpriteMode.Filled:
                AddFilled(to, area, side, amount);
                break;
        }
    }

    public static void AddSimple(Quads to, in SpriteArea area)
        => AddQuad(to, area.Min, area.Max, new Vector2(area.Sprite.UvTopLeft.X, area.Sprite.UvBottomRight.Y),
            new Vector2(area.Sprite.UvBottomRight.X, area.Sprite.UvTopLeft.Y), area.Rgba);

    /// <summary>
    /// Keeps the size of the sprite's borders and stretches the rest. If the rectangle is too small for the borders, all four shrink by the same
    /// factor, so that round corners stay round.
    /// </summary>
    public static void AddSliced(Quads to, in SpriteArea area, float pixelsPerUnit)
    {
        var sprite = area.Sprite;
        // Left, bottom, right and top.
        var border = sprite.Border;
        var size = Vector2.Abs(area.Max - area.Min) * pixelsPerUnit;
        var scale = Math.Min(GetBorderScale(border.X + border.Z, size.X), GetBorderScale(border.Y + border.W, size.Y));
        // The edges of the nine parts: x and y in the rectangle, u and v in the sprite.
        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[4], v = stackalloc float[4];
        CalculateCuts(x, border.X * scale, border.Z * scale, size.X);
        CalculateCuts(y, border.Y * scale, border.W * scale, size.Y);
        CalculateCuts(u, border.X, border.Z, sprite.Width);
        CalculateCuts(v, border.Y, border.W, sprite.Height);
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (x[column + 1] <= x[column] || y[row + 1] <= y[row])
                    continue;
                AddPart(to, area, new Vector2(x[column], y[row]), new Vector2(x[column + 1], y[row + 1]),
                    new Vector2(u[column], v[row]), new Vector2(u[column + 1], v[row + 1]));
            }
        }
    }

    /// <summary>
    /// Repeats the sprite at its own size, starting at the bottom left. Tiles that don't fit are cut off at the right and upper edges.
    /// </summary>
    public static void AddTiled(Quads to, in SpriteArea area, float pixelsPerUnit)
    {
        var tiles = Vector2.Abs(area.Max - area.Min) * pixelsPerUnit / new Vector2(area.Sprite.Width, area.Sprite.Height);
        // Negated as a whole, because every comparison with NaN is false.
        if (!(tiles.X > 0 && tiles.Y > 0 && MathF.Ceiling(tiles.X) * MathF.Ceiling(tiles.Y) <= MaxTiles))
            return;
        for (var y = 0; y < tiles.Y; y++)
        {
            for (var x = 0; x < tiles.X; x++)
            {
                var from = new Vector2(x, y);
                var until = Vector2.Min(from + Vector2.One, tiles);
                AddPart(to, area, from / tiles, until / tiles, Vector2.Zero, until - from);
            }
        }
    }

    /// <summary>Shows only a share of the sprite, 0 to 1. NaN counts as 0.</summary>
    public static void AddFilled(Quads to, in SpriteArea area, SpriteFill side, float amount)
    {
        amount = float.IsNaN(amount) ? 0 : Math.Clamp(amount, 0, 1);
        if (amount == 0)
            return;
        if (side is SpriteFill.Clockwise or SpriteFill.Counterclockwise)
        {
            AddSector(to, area, amount, side == SpriteFill.Clockwise);
            return;
        }
        var (from, until) = side switch
        {
            SpriteFill.FromLeft => (Vector2.Zero, new Vector2(amount, 1)),
            SpriteFill.FromRight => (new Vector2(1 - amount, 0), Vector2.One),
            SpriteFill.FromBottom => (Vector2.Zero, new Vector2(1, amount)),
            _ => (new Vector2(0, 1 - amount), Vector2.One),
        };
        AddPart(to, area, from, until, from, until);
    }

    /// <summary>Returns the factor by which borders must shrink to fit into a length.</summary>
    private static float GetBorderScale(float borders, float length) => borders > length ? length / borders : 1;

    /// <summary>Calculates where the first border, the middle and the last border begin and end, as shares of the length.</summary>
    private static void CalculateCuts(Span<float> cuts, float firstBorder, float lastBorder, float length)
    {
        cuts[0] = 0;
        cuts[1] = length > 0 ? firstBorder / length : 0;
        cuts[2] = length > 0 ? 1 - lastBorder / length : 0;
        cuts[3] = 1;
    }

    /// <summary>
    /// Adds one quad: a part of the rectangle that shows a part of the sprite. For both parts, 0,0 is the bottom left corner of the whole, and 1,1
    /// the top right one.
    /// </summary>
    private static void AddPart(Quads to, in SpriteArea area, Vector2 from, Vector2 until, Vector2 spriteFrom, Vector2 spriteUntil)
    {
        var (topLeft, bottomRight) = (area.Sprite.UvTopLeft, area.Sprite.UvBottomRight);
        var (origin, span) = (new Vector2(topLeft.X, bottomRight.Y), new Vector2(bottomRight.X - topLeft.X, topLeft.Y - bottomRight.Y));
        AddQuad(to, Vector2.Lerp(area.Min, area.Max, from), Vector2.Lerp(area.Min, area.Max, until),
            origin + span * spriteFrom, origin + span * spriteUntil, area.Rgba);
    }

    private static void AddQuad(Quads to, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, uint rgba)
    {
        var corners = to.Add(1);
        // In descending order, so that the span's length is checked only once.
        corners[3] = new Vertex(new Vector3(max.X, min.Y, 0), new Vector2(uvMax.X, uvMin.Y), rgba);
        corners[2] = new Vertex(new Vector3(max, 0), uvMax, rgba);
        corners[1] = new Vertex(new Vector3(min.X, max.Y, 0), new Vector2(uvMin.X, uvMax.Y), rgba);
        corners[0] = new Vertex(new Vector3(min, 0), uvMin, rgba);
    }

    // Sprites that are filled around their centre.

    /// <summary>
    /// Points on the edge of the sprite, clockwise from the middle of the top, with their angles around the centre. An angle of 1 is a full turn.
    /// </summary>
    private static readonly (float Turn, Vector2 Point)[] EdgePoints =
    [
        (0, new(0.5f, 1)), (0.125f, new(1, 1)), (0.375f, new(1, 0)), (0.625f, new(0, 0)), (0.875f, new(0, 1)), (1, new(0.5f, 1)),
    ];

    /// <summary>Adds the visible sector: triangles from the centre to neighbouring points on the edge. An amount of 1 is a full turn.</summary>
    private static void AddSector(Quads to, in SpriteArea area, float amount, bool clockwise)
    {
        for (var i = 0; i < EdgePoints.Length - 1 && EdgePoints[i].Turn < amount; i++)
        {
            var end = EdgePoints[i + 1].Turn <= amount ? EdgePoints[i + 1].Point : GetEdgePoint(amount);
            to.AddTriangle(CreateCorner(area, new Vector2(0.5f), clockwise), CreateCorner(area, EdgePoints[i].Point, clockwise), CreateCorner(area, end, clockwise));
        }
    }

    /// <summary>
    /// Returns the point on the edge of the sprite at an angle, clockwise from the middle of the top. An angle of 1 is a full turn.
    /// </summary>
    private static Vector2 GetEdgePoint(float turn)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
        // The division makes the longer component 0.5, the distance from the centre to the edge.
        return new Vector2(0.5f) + new Vector2(sin, cos) / (2 * Math.Max(MathF.Abs(sin), MathF.Abs(cos)));
    }

    private static Vertex CreateCorner(in SpriteArea area, Vector2 at, bool clockwise)
    {
        // A counterclockwise sector is the mirror image of a clockwise one.
        if (!clockwise)
            at.X = 1 - at.X;
        var (topLeft, bottomRight) = (area.Sprite.UvTopLeft, area.Sprite.UvBottomRight);
        var uv = new Vector2(topLeft.X + (bottomRight.X - topLeft.X) * at.X, bottomRight.Y + (topLeft.Y - bottomRight.Y) * at.Y);
        return new Vertex(new Vector3(area.Min + (area.Max - area.Min) * at, 0), uv, area.Rgba);
    }
}
