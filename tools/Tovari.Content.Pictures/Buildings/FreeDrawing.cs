using System.Globalization;
using System.Security;
using System.Text;

namespace Tovari.Content;

/// <summary>Copies the SVG shapes of buildings, with colour codes instead of paint names. At scale 1, a cell is 50 units; y points down.</summary>
internal static class FreeDrawing
{
    private const int UnitsPerCell = 50;

    public static string GetTransform(WallPlane plane, float scale)
    {
        var (right, down) = (plane.Right / UnitsPerCell * scale, -plane.Up / UnitsPerCell * scale);
        return string.Create(CultureInfo.InvariantCulture,
            $"matrix({right.X:0.####} {right.Y:0.####} {down.X:0.####} {down.Y:0.####} {plane.Origin.X:0.#} {plane.Origin.Y:0.#})");
    }

    /// <param name="isOutline">Whether to omit colours and images: the element around the shapes then sets their colour.</param>
    public static string CopyShapes(BuildingPart owner, bool isOutline = false)
    {
        var svg = new StringBuilder();
        foreach (var shape in owner.Children.Where(shape => !isOutline || shape.Name != "image"))
        {
            svg.Append('<').Append(shape.Name);
            foreach (var attribute in shape.Source.Attributes.Where(a => a.Name is not ("from" or "to" or "name") && !(isOutline && IsPaintAttribute(a.Name, a.Value))))
            {
                var value = shape.GetAttribute(attribute.Name) ?? "";
                svg.Append($" {attribute.Name}=\"{SecurityElement.Escape(attribute.Name is "fill" or "stroke" ? shape.FindColorCode(value) ?? value : value)}\"");
            }
            svg.Append('>').Append(CopyShapes(shape, isOutline)).Append("</").Append(shape.Name).Append('>');
        }
        return svg.ToString();
    }

    /// <summary>Returns whether outlines omit the attribute. They keep a fill of "none", so that open shapes aren't filled.</summary>
    private static bool IsPaintAttribute(string name, string value) => name is "fill" && value != "none" || name is "stroke" or "stroke-width" or "opacity";
}
