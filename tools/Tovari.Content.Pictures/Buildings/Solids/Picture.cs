using System.Numerics;

namespace Tovari.Content;

/// <summary>An upright SVG drawing, for objects that can't be made of other parts, such as a cat.</summary>
internal sealed class Picture(BuildingPart part, Vector3 baseCenter, Vector3 size) : Solid(part, baseCenter, size)
{
    public override Paint Paint { get; } = part.GetPaint("paint", "timber");

    public override void Draw(SolidSvgWriter pen)
    {
        var at = FieldProjection.Project(BaseCenter);
        var scale = Part.Read("scale", 1f);
        var half = new Vector2((Size.X + Size.Y) * 25 * scale, 0);
        // An upright plane that faces the viewer. A cell is 50 units of the drawing long.
        var plane = new WallPlane(at, new Vector2(50, 0), new Vector2(0, -50), true);
        var transform = FreeDrawing.GetTransform(plane, scale);
        // Outlines omit images, so images only extend the bounds.
        foreach (var image in Part.Children.Where(static shape => shape.Name == "image"))
        {
            var corner = at + new Vector2(image.Read("x", 0f), image.Read("y", 0f)) * scale;
            pen.AddOutlineShapes("", corner, corner + new Vector2(image.Read("width", 0f), image.Read("height", 0f)) * scale);
        }
        pen.AddOutlineShapes($"<g transform=\"{transform}\">{FreeDrawing.CopyShapes(Part, true)}</g>", at - half - new Vector2(0, Size.Z * 50 * scale), at + half + new Vector2(0, 6));
        pen.AddSvg($"<g transform=\"{transform}\">{FreeDrawing.CopyShapes(Part)}</g>");
    }
}
