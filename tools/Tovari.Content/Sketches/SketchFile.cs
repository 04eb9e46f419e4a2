/*
 * Turns each sketch of an XML file into one or more named pictures. Plan decides which pictures
 * there are; GetNames and Draw both rely on it, so the names agree with what is drawn. For each
 * picture, Draw lets a SketchBrush fill a new SketchPen and passes its SVG on to SvgDrawing.
 */
using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Pictures of buildings, written down as the solids of which they are built. content/FieldElements/README.md explains the
/// elements. One sketch gives a picture for each level, or for each direction and frame of something that turns.
/// </summary>
internal static class SketchFile
{
    public const string Ending = ".sketch";

    private const int AllDirections = 16;

    public static IEnumerable<string> GetNames(ContentFile file) => Plan(file.ReadXml()).Select(static picture => picture.Name);

    /// <summary>
    /// Runs only while the result is enumerated, so mistakes in a sketch show up then and not at
    /// the call.
    /// </summary>
    public static IEnumerable<DrawnPicture> Draw(ContentFile file, AtlasSettings settings)
    {
        foreach (var (name, sketch, step, turn) in Plan(file.ReadXml()))
        {
            // The pen gathers shapes and their bounds, so sharing one would mix the pictures.
            var pen = new SketchPen();
            // Step is the level or the frame. A shape with from="2" and no "to" appears from step
            // 2 on.
            new SketchBrush(pen) { Turn = turn }.Draw(sketch.Children.Where(shape => step >= Read(shape, "from", 0) && step <= Read(shape, "to", int.MaxValue)));
            yield return SvgDrawing.Draw(name, sketch.Place, Encoding.UTF8.GetBytes(pen.ToSvg()), settings);
        }
    }

    /// <summary>
    /// Only a missing attribute gives the default; one that can't be parsed raises SKE02 at its
    /// place.
    /// </summary>
    internal static T Read<T>(SourceElement shape, string name, T otherwise)
    {
        if (shape.Find(name) is not { } attribute)
            return otherwise;
        return TextValues.TryParse<T>(attribute.Value, out var value)
            ? value
            : throw new ContentException(attribute.Place, "SKE02", $"{name} can't be \"{attribute.Value}\"");
    }

    private static IEnumerable<(string Name, SourceElement Sketch, int Step, float? Turn)> Plan(SourceElement file)
    {
        foreach (var sketch in file.Children)
        {
            var name = sketch["name"] ?? throw new ContentException(sketch.Place, "SKE01", "A sketch needs a name");
            var (levels, directions, frames) = (Read(sketch, "levels", 0), Read(sketch, "directions", 0), Read(sketch, "frames", 1));
            // Levels count from 1, directions and frames from 0.
            for (var level = 1; level <= levels; level++)
                yield return ($"{name}_{level:00}", sketch, level, null);
            // The turn is worked out in sixteenths with whole numbers: four directions give -8,
            // -4, 0 and 4, that is -180, -90, 0 and 90 degrees.
            for (var direction = 0; direction < directions; direction++)
            {
                // Weapons count their directions from −x on.
                var turn = (direction * AllDirections / directions - AllDirections / 2) * MathF.Tau / AllDirections;
                for (var frame = 0; frame < frames; frame++)
                    yield return ($"{name}_{direction}_{frame}", sketch, frame, turn);
            }
            // With neither levels nor directions, the sketch is one picture under its plain name,
            // at step 0.
            if (levels == 0 && directions == 0)
                yield return (name, sketch, 0, null);
        }
    }
}
