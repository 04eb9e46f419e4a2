using System.Text.RegularExpressions;
using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The combined transformation, opacity and layer of an element and the elements around it.</summary>
/// <param name="Turn">Applied between the inner and the outer matrix; null for shapes that aren't on a turned head.</param>
internal sealed partial record ShapeTransform(SKMatrix Outer, HeadTurn? Turn, SKMatrix Inner, float Opacity, ShapeGroup Group)
{
    /// <summary>Whether a group around the shapes has stroke="none", so that no light, shade and line are generated at their edges.</summary>
    public bool IsPaintedFlat { get; init; }

    public SKMatrix TotalMatrix => Outer.PreConcat(Inner);

    public float Scale => MathF.Sqrt(MathF.Abs(TotalMatrix.ScaleX * TotalMatrix.ScaleY - TotalMatrix.SkewX * TotalMatrix.SkewY));

    public static ShapeTransform Create(SKMatrix matrix) => new(matrix, null, SKMatrix.Identity, 1, new ShapeGroup(ShapeLayer.Body, 0));

    /// <summary>Transforms a path. Callers must use only the returned path, because the passed one is changed or disposed.</summary>
    public SKPath Apply(SKPath path)
    {
        path.Transform(Inner);
        if (Turn != null)
        {
            using var flat = path;
            path = ShapePath.Transform(flat, Group.Layer == ShapeLayer.Back ? Turn.MovePointBehindHead : Turn.Move);
        }
        path.Transform(Outer);
        return path;
    }

    public ShapeTransform CombineWith(SourceElement element)
    {
        var place = this;
        if (element.FindAttribute("transform") is { } transform)
            place = place with { Inner = place.Inner.PreConcat(ReadTransform(transform)) };
        if (element.FindAttribute("turn") is { } turn)
            place = place with { Outer = place.TotalMatrix, Turn = new HeadTurn(ShapePath.ReadNumber(turn)), Inner = SKMatrix.Identity };
        if (element.FindAttribute("opacity") != null)
            place = place with { Opacity = Opacity * ShapePath.ReadNumber(element, "opacity", 1) };
        if (element is { Name: "g" } && element["stroke"] == "none")
            place = place with { IsPaintedFlat = true };
        if (element.FindAttribute("layer") is { } layer)
            place = place with { Group = new ShapeGroup(ReadLayer(layer), place.Group.ShadowLength) };
        if (element.FindAttribute("shadowLength") != null)
            place = place with { Group = new ShapeGroup(place.Group.Layer, ShapePath.ReadNumber(element, "shadowLength", 0) * place.Scale) };
        return place;
    }

    private static ShapeLayer ReadLayer(SourceAttribute attribute) => Enum.TryParse<ShapeLayer>(attribute.Value, true, out var layer)
        ? layer
        : throw new ContentException(attribute.Place, "CHR02", ValueParser.GetErrorMessage(typeof(ShapeLayer), attribute.Value));

    private static SKMatrix ReadTransform(SourceAttribute attribute)
    {
        var matrix = SKMatrix.Identity;
        foreach (Match match in Transform().Matches(attribute.Value))
        {
            var n = ShapePath.ReadNumbers(new SourceAttribute(attribute.Name, match.Groups[2].Value, attribute.Place));
            matrix = matrix.PreConcat(match.Groups[1].Value switch
            {
                "translate" => SKMatrix.CreateTranslation(n[0], n.ElementAtOrDefault(1)),
                "scale" => SKMatrix.CreateScale(n[0], n.Length > 1 ? n[1] : n[0]),
                _ => SKMatrix.CreateRotationDegrees(n[0], n.ElementAtOrDefault(1), n.ElementAtOrDefault(2)),
            });
        }
        return matrix;
    }

    [GeneratedRegex(@"(translate|scale|rotate)\(([^)]*)\)")]
    private static partial Regex Transform();
}
