using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The contents of a ".figure" file: shapes on joints that move while the figure walks and fights. It faces in the direction of x.</summary>
/// <param name="faction">The paint of parts with the colour "faction" or without a colour.</param>
/// <param name="level">The rarity of a unit, or the level of a weapon or building. It determines which parts are visible.</param>
/// <param name="material">The single paint of a statue; null for figures whose parts have their own paints.</param>
internal sealed class Figure(SourceElement source, Dictionary<string, Paint> paints, string faction, int level, string? material = null)
{
    private const float RadiansPerDegree = MathF.PI / 180;

    /// <summary>The swing of the joints in each frame of walking, as a share of their widest swing: -1 to 1.</summary>
    private static readonly float[] WalkingPhases = [0, 0.7f, 1, -0.7f, -1];

    private static readonly Matrix4x4 Mirror = Matrix4x4.CreateScale(1, 1, -1);

    private static readonly string[] CommonAttributes = ["name", "at", "turn", "color", "glows", "from", "to", "when", "mirrorCopy", "cutBelow"];

    private static readonly Dictionary<string, string[]> AttributesByPart = new()
    {
        ["Joint"] = ["walk", "walkMove", "hit", "hitMove", "rest", "restMove", "lean", "levels", "directions", "clockwise", "frames", "restFrames"],
        ["Ball"] = ["r"], ["Tube"] = ["a", "b", "r", "end"], ["Drum"] = ["r", "upper", "height"], ["Box"] = ["size", "round"],
        ["Ring"] = ["r", "thick", "span"], ["Plate"] = ["points", "thick"], ["Mark"] = ["size"],
    };

    /// <summary>Throws an exception for unknown elements and attributes.</summary>
    public static void Check(SourceElement part)
    {
        if (!AttributesByPart.TryGetValue(part.Name, out var fields))
            throw new ContentException(part.Place, "FIG01", $"Figures have no part {part.Name}{Spelling.FormatSuggestion(part.Name, AttributesByPart.Keys)}");
        if (part.Attributes.Find(a => !CommonAttributes.Concat(fields).Contains(a.Name)) is { } unknown)
            throw new ContentException(unknown.Place, "FIG01", $"A {part.Name} has no attribute {unknown.Name}{Spelling.FormatSuggestion(unknown.Name, [.. CommonAttributes, .. fields])}");
        part.Children.ForEach(Check);
    }

    /// <summary>The lowest level at which the figure looks the same as at the level passed to the constructor.</summary>
    public int Level { get; } = FindLowestEqualLevel(source, level);

    /// <summary>The angle by which the figure is tilted away from the viewer, in degrees.</summary>
    public float Lean => Read("lean", 10f);

    /// <summary>Reads an attribute of the root element.</summary>
    public T Read<T>(string name, T fallback) => Read(source, name, fallback);

    /// <param name="move">
    /// "walk", "hit" or "rest". The attribute with this name rotates a joint; the one with the suffix "Move", such as "walkMove", shifts it.
    /// </param>
    public List<Shape> CreateShapes(string move, int frame)
    {
        var shapes = new List<Shape>();
        Add([source], Matrix4x4.Identity);
        return shapes.Count > 0 ? shapes : throw new ContentException(source.Place, "FIG05", $"The figure has no visible parts in the frame {move}{frame}");

        void Add(List<SourceElement> parts, Matrix4x4 parentMatrix)
        {
            foreach (var part in parts)
            {
                if (level < Read(part, "from", 0) || level > Read(part, "to", int.MaxValue) || part["when"]?.Split(' ').Contains(move + frame) == false)
                    continue;
                AddPart(part, parentMatrix);
                if (Read(part, "mirrorCopy", false))
                    AddPart(part, Mirror * parentMatrix);
            }
        }

        void AddPart(SourceElement part, Matrix4x4 parentMatrix)
        {
            if (part.Name != "Joint")
                shapes.Add(ReadShape(part, parentMatrix));
            else
                Add(part.Children, CreateRotation(ReadMove(part, move)) * Matrix4x4.CreateTranslation(ReadMove(part, move + "Move")) * ReadTransform(part) * parentMatrix);
        }

        Vector3 ReadMove(SourceElement part, string name)
        {
            var values = ReadList(part, name, 1, WalkingPhases.Length);
            // A single value for walking is the widest swing. Otherwise, each frame has a value; the last one also applies to later frames.
            return values.Length == 0 ? Vector3.Zero
                : values.Length == 1 && move == "walk" ? values[0] * WalkingPhases[frame]
                : values[Math.Min(frame, values.Length - 1)];
        }
    }

    /// <summary>Returns the last level, up to the given one, at which the part or its children appear or disappear; 0 for none.</summary>
    private static int FindLowestEqualLevel(SourceElement part, int level)
    {
        var (from, after) = (Read(part, "from", 0), Read(part, "to", int.MaxValue - 1) + 1);
        var lowest = after <= level ? after : from <= level ? from : 0;
        return part.Children.Aggregate(lowest, (lowestLevel, child) => Math.Max(lowestLevel, FindLowestEqualLevel(child, level)));
    }

    private Shape ReadShape(SourceElement part, Matrix4x4 parentMatrix)
    {
        var place = ReadTransform(part) * parentMatrix;
        var radius = ReadList(part, "r", 1, 1).FirstOrDefault(new Vector3(0.1f, 0, 0));
        var size = radius.X;
        switch (part.Name)
        {
            case "Ball":
                radius = radius.Y > 0 ? radius : new Vector3(size);
                return Make(MathF.Max(radius.X, MathF.Max(radius.Y, radius.Z)), 0, Shape.GetBallDistanceFunction(radius));
            case "Tube":
                var (from, to, end) = (Read(part, "a", Vector3.Zero), Read(part, "b", Vector3.UnitY), Read(part, "end", size));
                place = GetRotationFromY(to - from) * Matrix4x4.CreateTranslation(from) * parentMatrix;
                return Make(MathF.Max(size, end), (to - from).Length(), Shape.GetTubeDistanceFunction(size, end, (to - from).Length()));
            case "Drum":
                var (upper, height) = (Read(part, "upper", size), Read(part, "height", 0.5f));
                return Make(MathF.Max(size, upper), height, Shape.GetDrumDistanceFunction(size, upper, height));
            case "Box":
                var half = Read(part, "size", Vector3.One) / 2;
                return Make(half.Length(), 0, Shape.GetBoxDistanceFunction(half, Read(part, "round", 0.03f)));
            case "Ring":
                var halfThickness = Read(part, "thick", 0.05f);
                return Make(size + halfThickness, 0, Shape.GetRingDistanceFunction(size, halfThickness, Read(part, "span", 360f)));
            case "Plate":
                var corners = Array.ConvertAll(ReadList(part, "points", 3, int.MaxValue), static p => new Vector2(p.X, p.Y));
                var thick = Read(part, "thick", 0.05f) / 2;
                return Make(corners.Max(static p => p.Length()) + thick, 0, Shape.GetPlateDistanceFunction(corners, thick));
            default:
                throw new ContentException(part.Place, "FIG01", $"A {part.Name} must be inside a shape");
        }

        Shape Make(float reach, float length, Distance distance)
        {
            var floor = Read(part, "cutBelow", float.MinValue);
            return new Shape(reach, length, floor == float.MinValue ? distance : (in Points at) => Vector.Max(distance(at), new Vector<float>(floor) - at.Y))
            {
                ShapeToFigureMatrix = place,
                Paint = ReadPaint(part),
                Marks = [.. part.Children.SelectMany(ReadMarks)],
            };
        }
    }

    /// <summary>Reads a mark, or two with "mirrorCopy": left and right. Position and size are angles, seen from the origin of the shape.</summary>
    private IEnumerable<Mark> ReadMarks(SourceElement mark)
    {
        if (mark.Name != "Mark")
            throw new ContentException(mark.Place, "FIG01", "A shape can only contain elements of the type Mark");
        if (level < Read(mark, "from", 0) || level > Read(mark, "to", int.MaxValue))
            yield break;
        var (at, size) = (Read(mark, "at", Vector2.Zero) * RadiansPerDegree, Read(mark, "size", Vector2.One * 10) * RadiansPerDegree);
        for (var side = Read(mark, "mirrorCopy", false) ? -1 : 1; side <= 1; side += 2)
            yield return new Mark(Vector3.Transform(Vector3.UnitX, Matrix4x4.CreateRotationZ(at.Y) * Matrix4x4.CreateRotationY(-at.X * side)), size, ReadPaint(mark));
    }

    private PaintTones ReadPaint(SourceElement part)
    {
        var name = material ?? (part["color"] is null or "faction" ? faction : part["color"]!);
        var glows = material == null && Read(part, "glows", false);
        // Statues have a single paint: marks such as eyes are only visible in a darker tone.
        if (paints.TryGetValue(name, out var paint))
            return new PaintTones(material != null && part.Name == "Mark" ? paint.Shade : paint, glows);
        return Color.TryParse(name, out var color)
            ? new PaintTones(new Paint(color), glows)
            : throw new ContentException(part.FindAttribute("color")?.Place ?? part.Place, "FIG03", $"There is no paint \"{name}\"{Spelling.FormatSuggestion(name, paints.Keys)}");
    }

    private static Matrix4x4 ReadTransform(SourceElement part)
        => CreateRotation(ReadList(part, "turn", 1, 1).FirstOrDefault()) * Matrix4x4.CreateTranslation(Read(part, "at", Vector3.Zero));

    /// <param name="degrees">Pitch (up), yaw (to the left) and roll (to the left).</param>
    private static Matrix4x4 CreateRotation(Vector3 degrees)
        => Matrix4x4.CreateRotationX(degrees.Z * RadiansPerDegree) * Matrix4x4.CreateRotationZ(degrees.X * RadiansPerDegree) * Matrix4x4.CreateRotationY(-degrees.Y * RadiansPerDegree);

    /// <summary>Returns the rotation from the y axis to another direction.</summary>
    private static Matrix4x4 GetRotationFromY(Vector3 direction)
    {
        var up = Vector3.Normalize(direction);
        var side = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitX));
        var front = Vector3.Cross(side, up);
        return new Matrix4x4(side.X, side.Y, side.Z, 0, up.X, up.Y, up.Z, 0, front.X, front.Y, front.Z, 0, 0, 0, 0, 1);
    }

    private static T Read<T>(SourceElement part, string name, T fallback)
    {
        if (part.FindAttribute(name) is not { } attribute)
            return fallback;
        return ValueParser.TryParse<T>(attribute.Value, out var value) ? value : throw CreateException(attribute);
    }

    /// <summary>Reads values that are separated by ";", each of one to three numbers.</summary>
    private static Vector3[] ReadList(SourceElement part, string name, int minCount, int maxCount)
    {
        if (part.FindAttribute(name) is not { } attribute)
            return [];
        var values = Array.ConvertAll(attribute.Value.Split(';'), text => ValueParser.TryParse<float>(text, out var number) ? new Vector3(number, 0, 0)
            : ValueParser.TryParse<Vector3>(text, out var value) ? value : throw CreateException(attribute));
        return values.Length >= minCount && values.Length <= maxCount ? values : throw CreateException(attribute);
    }

    private static ContentException CreateException(SourceAttribute attribute)
        => new(attribute.Place, "FIG02", $"{attribute.Name} has the invalid value \"{attribute.Value}\"");
}
