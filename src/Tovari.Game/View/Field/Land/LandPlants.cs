using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Scatters pictures such as trees, flowers or reeds over an area. The arrangement is random, but always the same for the same <see cref="Seed"/>.
/// Plants further down are drawn in front of those further up. All pictures must be on one page of an atlas.
/// </summary>
public sealed class LandPlants : Renderer
{
    public LandOutline? Outline { get; set; }

    /// <summary>An area that is drawn over this one, or null. No plants are created inside it.</summary>
    [TemplateField]
    public LandPatch? Cover { get; set; }

    /// <summary>The pictures, one of which is selected at random for each plant. A picture that is listed twice appears twice as often.</summary>
    [TemplateField]
    public Sprite[] Pictures { get; set; } = [];

    /// <summary>Distance between two plants of a row, before they are moved randomly.</summary>
    public float Spacing { get; set; } = 5;

    /// <summary>How irregularly the plants are placed, at most 1. With 0, they form the rows of a field, which begin at its left edge.</summary>
    public float Straying { get; set; } = 1;

    /// <summary>Share of the grid positions that stay empty, 0 to 1.</summary>
    public float Gaps { get; set; }

    /// <summary>The smallest and the largest scale.</summary>
    public Vector2 Sizes { get; set; } = new(0.85f, 1.15f);

    public int Seed { get; set; }

    protected override void Fill(Quads to)
    {
        if (Outline == null || Pictures.Length == 0)
            return;
        to.Texture = Pictures[0].Texture;
        var rim = Outline.GetPoints(true);
        var covered = Cover?.Outline?.GetPoints(true) ?? [];
        var (min, max) = (rim.Aggregate(Vector2.Min), rim.Aggregate(Vector2.Max));
        var random = new Random(Seed);
        // Rows are closer together than columns, because the camera looks at the ground at an angle.
        var row = 0;
        for (var y = max.Y; y > min.Y; y -= Spacing * 0.7f, row++)
        {
            var plants = new List<(Vector2 Position, Sprite Picture, float Size)>();
            var (start, end) = Straying > 0 ? (min.X + row % 2 * Spacing / 2, max.X) : GetFieldRow(rim, y);
            for (var x = start; x < end; x += Spacing)
            {
                var randomOffset = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * Spacing * Straying;
                var position = new Vector2(x, y) + randomOffset * new Vector2(0.7f, 0.5f);
                var (picture, size) = (Pictures[random.Next(Pictures.Length)], float.Lerp(Sizes.X, Sizes.Y, random.NextSingle()));
                if (random.NextSingle() >= Gaps && IsInside(rim, position) && !IsInside(covered, position))
                    plants.Add((position, picture, size));
            }
            foreach (var plant in plants.OrderByDescending(static plant => plant.Position.Y))
                Add(to, plant.Picture, plant.Position, plant.Size);
        }
    }

    /// <summary>Returns the positions between which no picture extends beyond the area. The start is greater than the end if there are none.</summary>
    private (float Start, float End) GetFieldRow(Vector2[] rim, float y)
    {
        var (size, pivot) = (Pictures[0].Size, Pictures[0].Size * Pictures[0].Pivot);
        var (bottom, top) = (GetEdges(rim, y - pivot.Y), GetEdges(rim, y - pivot.Y + size.Y));
        return (Math.Max(bottom.Left, top.Left) + pivot.X, Math.Min(bottom.Right, top.Right) - size.X + pivot.X);
    }

    /// <summary>Returns the leftmost and the rightmost point of the area at this height.</summary>
    private static (float Left, float Right) GetEdges(Vector2[] rim, float y)
    {
        var (left, right) = (float.PositiveInfinity, float.NegativeInfinity);
        for (var (i, previous) = (0, rim.Length - 1); i < rim.Length; previous = i++)
        {
            if (GetCrossing(rim[previous], rim[i], y) is { } x)
                (left, right) = (Math.Min(left, x), Math.Max(right, x));
        }
        return (left, right);
    }

    /// <summary>Returns whether the position is inside the area, by counting how often a ray to the left crosses the rim.</summary>
    private static bool IsInside(Vector2[] rim, Vector2 position)
    {
        var isInside = false;
        for (var (i, previous) = (0, rim.Length - 1); i < rim.Length; previous = i++)
        {
            if (GetCrossing(rim[previous], rim[i], position.Y) is { } x && position.X > x)
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Returns the x coordinate at which the line from a to b crosses the height y, or null if it doesn't.</summary>
    private static float? GetCrossing(Vector2 a, Vector2 b, float y) => a.Y > y != b.Y > y ? a.X + (b.X - a.X) * (y - a.Y) / (b.Y - a.Y) : null;

    private void Add(Quads to, Sprite picture, Vector2 position, float size)
    {
        var min = -picture.Size * picture.Pivot * size;
        SpriteShapes.AddSimple(to, new SpriteArea(picture, position + min, position + min + picture.Size * size, Color.ToRgba32()));
    }
}
