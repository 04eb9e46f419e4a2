using System.Globalization;
using System.Security;
using System.Text;

namespace Tovari.Content;

/// <summary>Shapes as SVG files have them, with the paints of buildings. 50 units are a cell, and y runs down.</summary>
internal static class FreeDrawing
{
    private const int UnitsPerCell = 50;

    public static string Transform(WallPlane plane, float scale)
    {
        var (right, down) = (plane.Right / UnitsPerCell * scale, -plane.Up / UnitsPerCell * scale);
        return string.Create(CultureInfo.InvariantCulture,
            $"matrix({right.X:0.####} {right.Y:0.####} {down.X:0.####} {down.Y:0.####} {plane.Zero.X:0.#} {plane.Zero.Y:0.#})");
    }

    /// <param name="isOutline">Leaves the paints to what is around the shapes.</param>
    public static string Copy(BuildingPart owner, bool isOutline = false)
    {
        var svg = new StringBuilder();
        foreach (var shape in owner.Children.Where(shape => !isOutline || shape.Name != "image"))
        {
            svg.Append('<').Append(shape.Name);
            foreach (var attribute in shape.Source.Attributes.Where(a => a.Name is not ("from" or "to" or "name") && !(isOutline && IsPaint(a.Name, a.Value))))
            {
                var value = shape.Text(attribute.Name) ?? "";
                svg.Append($" {attribute.Name}=\"{SecurityElement.Escape(attribute.Name is "fill" or "stroke" ? shape.FindPaint(value) ?? value : value)}\"");
            }
            svg.Append('>').Append(Copy(shape, isOutline)).Append("</").Append(shape.Name).Append('>');
        }
        return svg.ToString();
    }

    private static bool IsPaint(string name, string value) => name is "fill" && value != "none" || name is "stroke" or "stroke-width" or "opacity";
}
