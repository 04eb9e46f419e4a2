/*
 * Fills the widget's rectangle with one quad of a single colour, setting no texture and leaving
 * texture coordinates at their default.
 */
using System.Numerics;

namespace Tovari.Engine;

/// <summary>A rectangle in one colour, which needs no picture.</summary>
public class ColorWidget : Widget
{
    protected override void Fill(Quads to)
    {
        // Corners go from bottom left to top left, top right and bottom right, as in
        // TextureWidget.
        var (min, max, color) = (Min, Max, Color.ToRgba32());
        var corners = to.Add(1);
        corners[0] = new Vertex(new Vector3(min, 0), default, color);
        corners[1] = new Vertex(new Vector3(min.X, max.Y, 0), default, color);
        corners[2] = new Vertex(new Vector3(max, 0), default, color);
        corners[3] = new Vertex(new Vector3(max.X, min.Y, 0), default, color);
    }
}
