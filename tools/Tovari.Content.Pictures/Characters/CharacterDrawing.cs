using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Draws characters and the backgrounds of cards in any size.</summary>
internal sealed class CharacterDrawing(ContentFile file, DrawingReader parts)
{
    public const string FileExtension = ".character";

    /// <summary>The size of the drawing, in its own units.</summary>
    private const int Width = 400;
    private const int Height = 560;

    private const int LastEvolutionStage = 4;

    /// <summary>Half the width of the picture of a head, with room for hair and hats.</summary>
    private const float HeadPictureRadius = 119;

    /// <summary>How far the centre of the head is below the centre of its picture.</summary>
    private const float HeadPictureOffset = 6;

    private readonly SourceElement source = file.ReadXml();

    /// <summary>Draws a preview: all stages, the face in all moods, and a small face.</summary>
    public List<DrawnPicture> DrawPreview(float density)
    {
        var card = new PictureFormat((int)(Width * density), (int)(Height * density));
        var face = new PictureFormat(card.Width / 2, card.Width / 2) { ShowsOnlyHead = true };
        return
        [
            .. Enumerable.Range(1, LastEvolutionStage).Select(stage => Draw("", stage, card)),
            .. Mood.AllExceptCalm.Prepend(Mood.Calm).Select(mood => Draw("", 1, face, mood)),
            Draw("", 1, new PictureFormat(64, 64) { ShowsOnlyHead = true }),
        ];
    }

    /// <param name="level">The stage of evolution; for backgrounds, it depends on the rarity.</param>
    public DrawnPicture Draw(string name, int level, PictureFormat format, string mood = Mood.Calm)
        => Draw(name, level, format, parts.Read(source, level, mood), new SKRectI(0, 0, format.Width, format.Height));

    /// <summary>Returns a picture for each mood with only the differences from the calm one. Draws only the area that moods can change.</summary>
    public List<DrawnPicture> DrawMoods(int level, PictureFormat format, params IEnumerable<string> moods)
    {
        var neutral = parts.Read(source, level);
        var others = moods.Select(mood => (Mood: mood, Figure: parts.Read(source, level, mood))).ToList();
        var changing = others.Select(static other => other.Figure.ChangingArea).Aggregate(neutral.ChangingArea, DrawnFigure.Join);
        var scale = (float)format.Width / Width;
        var area = SKRectI.Intersect(SKRectI.Ceiling(new SKRect(changing.Left * scale, changing.Top * scale, changing.Right * scale, changing.Bottom * scale)),
            new SKRectI(0, 0, format.Width, format.Height));
        if (area.IsEmpty)
            return others.ConvertAll(other => new DrawnPicture(other.Mood, format.Width, format.Height, new byte[format.Width * format.Height * 4]));
        var before = Draw(Mood.Calm, level, format, neutral, area);
        return others.ConvertAll(other => Mood.GetDifference(before, Draw(other.Mood, level, format, other.Figure, area)).ExtendCanvas(format.Width, format.Height, area.Left, area.Top));
    }

    /// <param name="part">The area to draw, in pixels.</param>
    private DrawnPicture Draw(string name, int level, PictureFormat format, DrawnFigure figure, SKRectI part)
    {
        // The drawing library is fastest with the colour type of the platform.
        using var bitmap = new SKBitmap(new SKImageInfo(part.Width, part.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(-part.Left, -part.Top);
            if (format.IsRound)
            {
                using var edge = new SKPathBuilder();
                edge.AddCircle(format.Width / 2f, format.Height / 2f, format.Width / 2f);
                canvas.ClipPath(edge.Detach(), antialias: true);
            }
            if (format.ShowsOnlyHead)
            {
                // Uses only the position and size of the head: the picture isn't rotated if the head is tilted.
                var (head, size) = (figure.Head, MathF.Sqrt(figure.Head.ScaleX * figure.Head.ScaleX + figure.Head.SkewY * figure.Head.SkewY));
                canvas.Scale(format.Width / (HeadPictureRadius * 2 * size));
                canvas.Translate(HeadPictureRadius * size - head.TransX, (HeadPictureRadius + HeadPictureOffset) * size - head.TransY);
            }
            else
                canvas.Scale((float)format.Width / Width);
            if (format.Backdrop != null)
            {
                var backdrop = new SourceElement("g", source.Place) { Children = { new SourceElement(format.Backdrop, source.Place) } };
                backdrop.Attributes.AddRange(source.Attributes);
                PaintAndDispose(canvas, parts.Read(backdrop, level).Shapes);
            }
            PaintAndDispose(canvas, figure.Shapes);
        }
        return new DrawnPicture(name, part.Width, part.Height, Pixels.ToStraightAlpha(bitmap));
    }

    private static void PaintAndDispose(SKCanvas canvas, List<DrawnShape> shapes)
    {
        CharacterPainter.Paint(canvas, shapes);
        shapes.ForEach(static shape => shape.Dispose());
    }
}
