using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// A picture composed of parts and characters, such as the background of a story. Each child of the root element is painted as a separate figure,
/// whose lines scale with it. By default, only characters have an outline; other elements get one with layer="body".
/// </summary>
internal sealed class Painting(ContentFile file, IEnumerable<ContentFile> shared)
{
    public const string FileExtension = ".painting";

    /// <summary>The folder of the parts that only paintings use.</summary>
    public const string PartsFolder = "Stories/Parts";

    /// <summary>Suffix of the part that contains only the head of a character.</summary>
    private const string HeadSuffix = "_head";

    private readonly SourceElement source = file.ReadXml();
    private readonly DrawingReader parts = new(shared.SelectMany(ReadParts));

    /// <summary>Returns whether several paintings can use the file, because it contains a character or parts.</summary>
    public static bool IsShared(ContentFile file) => file.Extension == CharacterDrawing.FileExtension || file.Folder is "Characters/Parts" or PartsFolder;

    /// <summary>Returns the files that a painting depends on: the characters that it shows, and all shared parts.</summary>
    public static IEnumerable<ContentFile> FindDependencies(ContentFile painting, IEnumerable<ContentFile> shared)
    {
        var text = painting.ReadText();
        return shared.Where(f => f.Extension != CharacterDrawing.FileExtension || text.Contains("<" + f.NameWithoutExtension, StringComparison.Ordinal));
    }

    public DrawnPicture Draw(AtlasSettings settings)
    {
        var size = ShapePath.ReadNumbers(source.FindAttribute("size") ?? throw new ContentException(source.Place, "PNT01", """A painting needs a size, such as size="1680 720" """));
        var density = settings.Density * ShapePath.ReadNumber(source, "density", 1);
        var (width, height) = ((int)MathF.Ceiling(size[0] * density), (int)MathF.Ceiling(size[^1] * density));
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            var scale = ShapePath.ReadNumber(source, "scale", 1);
            // Fills the rounded size. Otherwise the last column and row would be partly transparent.
            canvas.Scale(width / size[0] * scale, height / size[^1] * scale);
            source.Children.ForEach(figure => Paint(canvas, figure));
        }
        return new DrawnPicture(file.NameWithoutExtension, width, height, Pixels.ToStraightAlpha(bitmap)) { PixelsPerUnit = settings.PixelsPerUnit * density };
    }

    private void Paint(SKCanvas canvas, SourceElement element)
    {
        var figure = Copy(element, element.Name, element.Children);
        // The canvas is transformed instead, so that the width of the lines scales, too.
        figure.Attributes.RemoveAll(static a => a.Name == "transform");
        // Only the names of characters begin with a capital letter.
        var isPerson = char.IsUpper(element.Name[0]);
        if (!isPerson && figure.FindAttribute("layer") == null)
            figure.SetAttribute(new SourceAttribute("layer", nameof(ShapeLayer.Aura), element.Place));
        var shapes = parts.Read(Copy(source, source.Name, [figure]), (int)ShapePath.ReadNumber(element, "stage", 1), element["mood"] ?? Mood.Calm).Shapes;
        canvas.Save();
        if (element.FindAttribute("clip") is { } clip)
        {
            using var edge = SKPath.ParseSvgPathData(clip.Value) ?? throw new ContentException(clip.Place, "CHR02", $"clip has the invalid value \"{clip.Value}\"");
            canvas.ClipPath(edge, antialias: true);
        }
        canvas.Concat(ShapeTransform.Create(SKMatrix.Identity).CombineWith(element).Inner);
        CharacterPainter.Paint(canvas, shapes, isPerson);
        canvas.Restore();
        shapes.ForEach(static shape => shape.Dispose());
    }

    /// <summary>Returns the parts in a file. A character becomes two parts: the whole character, and only its head.</summary>
    private static IEnumerable<SourceElement> ReadParts(ContentFile file)
    {
        var drawing = file.ReadXml();
        if (file.Extension != CharacterDrawing.FileExtension)
            return drawing.Children;
        return [CreatePart(file.NameWithoutExtension, drawing.Children), CreatePart(file.NameWithoutExtension + HeadSuffix, drawing.Children.FindAll(static part => part.Name == "head"))];

        SourceElement CreatePart(string name, List<SourceElement> children)
        {
            var person = Copy(drawing, "g", children);
            person.SetAttribute(new SourceAttribute("id", name, drawing.Place));
            person.SetAttribute(new SourceAttribute("transform", $"rotate({drawing["lean"] ?? "0"} {DrawingReader.LeanPivotX} {DrawingReader.LeanPivotY})", drawing.Place));
            return person;
        }
    }

    private static SourceElement Copy(SourceElement element, string name, List<SourceElement> children)
    {
        var copy = new SourceElement(name, element.Place);
        copy.Attributes.AddRange(element.Attributes);
        copy.Children.AddRange(children);
        return copy;
    }
}
