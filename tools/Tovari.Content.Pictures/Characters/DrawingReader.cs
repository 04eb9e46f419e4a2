using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Reads a drawing that refers to shared parts and paints. An element with the name of
/// a part is replaced by that part, and its attributes can change the part's paints.
/// </summary>
internal sealed class DrawingReader(IEnumerable<SourceElement> parts)
{
    /// <summary>Maximum number of references from one paint to the next. Prevents endless loops.</summary>
    private const int MaxPaintReferences = 4;

    /// <summary>
    /// The point around which characters lean. It is near the middle of the card, so that the things in their hands stay on the card.
    /// </summary>
    public const int LeanPivotX = 200;
    public const int LeanPivotY = 320;

    private static readonly HashSet<string> ShapeElements = ["path", "circle", "ellipse", "rect"];

    private readonly Dictionary<string, SourceElement> parts = parts.ToDictionary(static part => part["id"] ?? "");

    public DrawingReader(IEnumerable<ContentFile> files) : this(files.SelectMany(static file => file.ReadXml().Children))
    {
    }

    /// <param name="level">The stage of evolution; for backgrounds, it depends on the rarity. "from" and "to" limit elements to some levels.</param>
    /// <param name="mood">Elements with a "mood" attribute are omitted unless it contains this mood.</param>
    public DrawnFigure Read(SourceElement drawing, int level, string mood = Mood.Calm)
    {
        var (shapes, head, changing) = (new List<DrawnShape>(), SKMatrix.Identity, SKRect.Empty);
        var lean = SKMatrix.CreateRotationDegrees(ShapePath.ReadNumber(drawing, "lean", 0), LeanPivotX, LeanPivotY);
        AddAll(drawing.Children, [drawing], ShapeTransform.Create(lean), shapes);
        return new DrawnFigure(shapes, head, changing);

        void AddAll(List<SourceElement> elements, List<SourceElement> owners, ShapeTransform place, List<DrawnShape> shapes)
        {
            foreach (var element in elements)
            {
                var isInStage = level >= ShapePath.ReadNumber(element, "from", 0) && level <= ShapePath.ReadNumber(element, "to", int.MaxValue);
                if (!isInStage || element["mood"]?.Split(' ').Contains(mood) == false)
                    continue;
                var first = shapes.Count;
                Add(element, owners, place.CombineWith(element), shapes);
                if (element.FindAttribute("mood") != null)
                    changing = shapes.Skip(first).Select(static shape => shape.AffectedArea).Aggregate(changing, DrawnFigure.Join);
            }
        }

        // An "inside" element in a part is replaced by the children of the element that refers to the part.
        void Add(SourceElement element, List<SourceElement> owners, ShapeTransform place, List<DrawnShape> shapes)
        {
            if (ShapeElements.Contains(element.Name))
            {
                var shape = CreateShape(element, owners, place);
                shapes.Add(shape);
                AddAll(element.Children, owners, place, shape.ClippedShapes);
            }
            else if (element.Name is "g" or "head")
            {
                if (element.Name == "head")
                    head = place.TotalMatrix;
                AddAll(element.Children, [element, .. owners], place, shapes);
            }
            else if (element.Name == "inside")
                AddAll(owners.First(owner => parts.ContainsKey(owner.Name)).Children, owners, place, shapes);
            else if (parts.TryGetValue(element.Name, out var part))
                AddAll(part.Children, [element, .. owners, part], place.CombineWith(part), shapes);
            else
            {
                var guess = Spelling.FormatSuggestion(element.Name, parts.Keys);
                throw new ContentException(element.Place, "CHR01", $"There is no part \"{element.Name}\"{guess}");
            }
        }
    }

    private static DrawnShape CreateShape(SourceElement element, List<SourceElement> owners, ShapeTransform place)
    {
        var (fill, line) = (element.FindAttribute("fill"), element.FindAttribute("stroke"));
        var path = place.Apply(ShapePath.Read(element, out var thickness));
        return new DrawnShape
        {
            Path = path,
            FillColors = fill == null ? [] : [.. fill.Value.Split(' ').Select(name => GetPaintColor(fill, name, owners)).OfType<SKColor>()],
            LineColor = line == null ? null : GetPaintColor(line, line.Value, owners),
            LineWidth = ShapePath.ReadNumber(element, "stroke-width", 4) * place.Scale,
            Opacity = place.Opacity,
            Blur = ShapePath.ReadNumber(element, "blur", 0) * place.Scale,
            IsSolid = line == null && !place.IsPaintedFlat,
            Thickness = thickness * place.Scale,
            Group = place.Group,
        };
    }

    /// <summary>
    /// Returns the colour of a paint such as "hair-"; null for "none". Each "-" or "+" makes the colour darker or lighter. An enclosing element can
    /// define "hair" in an attribute of that name. Otherwise, "hair" must be a name or colour code that <see cref="CharacterColor"/> can parse.
    /// </summary>
    private static SKColor? GetPaintColor(SourceAttribute attribute, string text, List<SourceElement> owners, int referenceCount = 0)
    {
        if (text == "none")
            return null;
        var name = text.TrimEnd('+', '-');
        var other = referenceCount < MaxPaintReferences ? owners.Select(owner => owner[name]).FirstOrDefault(static found => found != null) : null;
        SKColor? color = other != null ? GetPaintColor(attribute, other, owners, referenceCount + 1)
            : CharacterColor.TryParse(name, out var paint) ? SKColor.Parse(paint.Hex)
            : throw new ContentException(attribute.Place, "CHR03", $"There is no paint \"{name}\"");
        return color is { } plain
            ? text[name.Length..].Aggregate(plain, static (tone, sign) => sign == '+' ? CharacterPainter.LightenColor(tone) : CharacterPainter.DarkenColor(tone))
            : null;
    }
}

/// <param name="Head">The position, rotation and size of the head.</param>
/// <param name="ChangingArea">The area of the drawn shapes that are limited to certain moods.</param>
internal sealed record DrawnFigure(List<DrawnShape> Shapes, SKMatrix Head, SKRect ChangingArea)
{
    /// <summary>Returns the union of two areas and ignores empty ones.</summary>
    public static SKRect Join(SKRect one, SKRect other) => one.IsEmpty ? other : other.IsEmpty ? one : SKRect.Union(one, other);
}
