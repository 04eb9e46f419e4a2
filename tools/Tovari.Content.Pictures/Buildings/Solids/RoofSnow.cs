using System.Numerics;

namespace Tovari.Content;

/// <summary>Draws snow on the upper part of slopes, so that players still see the colour of the roof.</summary>
internal static class RoofSnow
{
    public static Paint LitPaint { get; } = new(new Engine.Color(0.965f, 0.975f, 1));

    public static Paint ShadedPaint { get; } = new(new Engine.Color(0.80f, 0.845f, 0.945f));

    private const string RimColor = "#93a5cc";

    /// <param name="getPosition">Returns the screen position of a point on the slope: across from -1 to 1, down from 0 to 1.</param>
    /// <param name="width">The approximate width of the slope's lower edge, in cells.</param>
    public static void Draw(SolidSvgWriter pen, bool isLit, float width, Func<float, float, Vector2> getPosition)
    {
        var waves = Math.Max(2, (int)MathF.Round(width / 0.5f));
        var steps = waves * 4;
        var (edge, upper) = (new Vector2[steps + 1], new Vector2[steps + 1]);
        for (var i = 0; i <= steps; i++)
        {
            var across = i * 2f / steps - 1;
            // The snow ends in round tongues of two lengths.
            var tongue = MathF.Abs(MathF.Sin(i * MathF.PI / 4)) * (i / 4 % 3 == 1 ? 0.15f : 0.09f);
            (edge[i], upper[i]) = (getPosition(across, 0.58f + tongue), getPosition(across, 0));
        }
        pen.AddLine(RimColor, 3, 0.85f, [.. edge.Select(static p => p + new Vector2(0, 1.2f))]);
        pen.AddOverlay((isLit ? LitPaint : ShadedPaint).Hex, 1, [.. upper, .. edge.Reverse()]);
    }
}
