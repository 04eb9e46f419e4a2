/*
 * Turns the child parts of a source element into an SVG picture of one unit in one pose.
 * Construction keeps only the parts that fit the rarity. Each call of Draw then moves those parts
 * into the pose, sorts them from far to near, lets a new FigurePen draw them in that order, and
 * hands the finished SVG text to SvgDrawing. An unreadable attribute, an unknown paint or an
 * unknown kind of part ends the work with a ContentException that carries its place in the source.
 */
using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// A unit made of tubes, balls, caps, drums and cones that looks along x, with what each of them does while it walks and fights.
/// </summary>
/// <param name="rarity">Chooses the ornaments.</param>
internal sealed class Figure(SourceElement source, FigurePaint faction, int rarity)
{
    private const float FootHeight = 0.2f;
    private const float HipHeight = 0.5f;

    /// <summary>
    /// Both bounds are inclusive and optional: a part with a "from" of 2 and no "to" is kept for
    /// rarity 2 and above.
    /// </summary>
    private readonly List<SourceElement> parts = source.Children.FindAll(part => rarity >= Read(part, "from", 0) && rarity <= Read(part, "to", int.MaxValue));

    /// <param name="turn">About the feet, from x towards z.</param>
    /// <param name="move">The attribute that tells how far each part swings.</param>
    /// <param name="sway">How far the whole body goes with it, from the hips up.</param>
    public DrawnPicture Draw(string name, float turn, string move, float swing, Vector3 sway, AtlasSettings settings)
    {
        // Negated because CreateRotationY turns z towards x for positive angles. This way a
        // quarter turn takes (1, 0, 0) to (0, 0, 1).
        var rotation = Matrix4x4.CreateRotationY(-turn);
        var pen = new FigurePen();
        foreach (var part in parts.OrderByDescending(GetDistance))
            Draw(part);
        return SvgDrawing.Draw(name, source.Place, Encoding.UTF8.GetBytes(pen.ToSvg()), settings);

        Vector3 Place(SourceElement part, string at, bool swings)
        {
            var place = Read(part, at, Vector3.Zero);
            // Feet stay planted while the body sways: the share is 0 up to FootHeight, 1 from
            // HipHeight, and 0.5 halfway, at a height of 0.35.
            var body = sway * Math.Clamp((place.Y - FootHeight) / (HipHeight - FootHeight), 0, 1);
            // Sway and swing are added before the rotation, so both are given in the unit's own
            // directions and turn with it.
            return Vector3.Transform(place + body + (swings ? Read(part, move, Vector3.Zero) * swing : Vector3.Zero), rotation);
        }

        // The farthest is drawn first.
        float GetDistance(SourceElement part)
        {
            // A tube is sorted by the middle between its fixed end "a" and its swinging end "b",
            // in the current pose.
            var middle = part.Find("at") != null ? Place(part, "at", true) : (Place(part, "a", false) + Place(part, "b", true)) / 2;
            return (middle.X + middle.Z) * 0.51f - middle.Y * 0.69f - Read(part, "near", 0f);
        }

        void Draw(SourceElement part)
        {
            var (paint, radius) = (GetPaint(part), Read(part, "r", 0.1f));
            switch (part.Name)
            {
                case "tube":
                    pen.Tube(paint, radius, Place(part, "a", false), Place(part, "b", true));
                    break;
                case "ball":
                    pen.Ball(paint, Place(part, "at", true), radius);
                    break;
                case "cap":
                    pen.Cap(paint, Place(part, "at", true), radius);
                    break;
                case "drum":
                    pen.Drum(paint, Place(part, "at", true), radius, Read(part, "upper", radius), Read(part, "height", 0.5f));
                    break;
                case "cone":
                    pen.Drum(paint, Place(part, "at", true), radius, 0, Read(part, "height", 0.5f));
                    break;
                default:
                    throw new ContentException(part.Place, "FIG01", $"A figure has tubes, balls, caps, drums and cones, and no {part.Name}");
            }
        }
    }

    private static T Read<T>(SourceElement part, string name, T otherwise)
    {
        // Only a missing attribute gets the default. One that is present but unreadable throws, so
        // a typing error can't pass as the default.
        if (part.Find(name) is not { } attribute)
            return otherwise;
        return TextValues.TryParse<T>(attribute.Value, out var value)
            ? value
            : throw new ContentException(attribute.Place, "FIG02", $"{name} can't be \"{attribute.Value}\"");
    }

    private FigurePaint GetPaint(SourceElement part)
    {
        if (part.Find("color") is not { } attribute || attribute.Value == "faction")
            return faction;
        return FigurePaint.TryParse(attribute.Value, out var paint)
            ? paint
            : throw new ContentException(attribute.Place, "FIG03", $"There is no paint \"{attribute.Value}\"");
    }
}
