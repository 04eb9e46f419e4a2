/*
 * Translates the elements of a sketch into calls of a SketchPen. Draw goes through the shapes,
 * sorted by distance if Turn is set, and hands each to the method for its name; that method reads
 * sizes and colours from the attributes, with defaults for missing ones. The pen appends to an
 * SVG, where later shapes cover earlier ones, so the order of calls within each method matters as
 * well. Only tubes, balls, drums and cones pass through Place and follow Turn; the other shapes
 * stay as written. Bad values and unknown names end the drawing with a ContentException that names
 * the place in the source.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Draws the elements of a sketch in their order: what lies behind comes first.</summary>
internal sealed class SketchBrush(SketchPen pen)
{
    private static readonly SketchColor Wood = Paint("wood");
    private static readonly SketchColor Dark = Paint("dark");

    /// <summary>Turns round things about the middle; null draws all as they were written, 0 as if they looked along x.</summary>
    public float? Turn { get; init; }

    /// <summary>Moves the end of a tube, or a ball, before it is turned.</summary>
    public Func<SourceElement, Vector3> Pose { get; init; } = static _ => Vector3.Zero;

    /// <summary>The paint "faction".</summary>
    public SketchColor Faction { get; init; } = Paint("red");

    /// <summary>What turns has no order of its own: the farthest comes first.</summary>
    public void Draw(IEnumerable<SourceElement> shapes)
    {
        // The sort is stable, so shapes at the same distance keep the order in which they were
        // written.
        foreach (var shape in Turn == null ? shapes : shapes.OrderByDescending(GetDistance))
            Draw(shape);
    }

    /// <summary>
    /// Sorts by one point: "at", or else the middle between "a" and "b", turned but without Pose.
    /// The camera looks from low x and z and from above, so a greater x + z is farther and a
    /// greater y is nearer. A positive "near" lets a shape be drawn later than its place would.
    /// </summary>
    private float GetDistance(SourceElement shape)
    {
        var middle = Place(Read(shape, "at", (Read(shape, "a", Vector3.Zero) + Read(shape, "b", Vector3.Zero)) / 2));
        return (middle.X + middle.Z) * 0.51f - middle.Y * 0.69f - Read(shape, "near", 0f);
    }

    private void Draw(SourceElement shape)
    {
        switch (shape.Name)
        {
            case "floor": Floor(shape); break;
            case "box": Box(shape); break;
            case "roof": Roof(shape); break;
            case "drum": Drum(shape); break;
            case "cone": Cone(shape); break;
            case "heap": Heap(shape); break;
            // Pose is added inside Place, so it turns along with the shape. It moves only the end
            // b; a stays where it is.
            case "tube": pen.Tube(Color(shape, "wood"), Read(shape, "r", 0.08f), Place(Read(shape, "a", Vector3.Zero)), Place(Read(shape, "b", Vector3.UnitY) + Pose(shape))); break;
            case "ball": pen.Ball(Color(shape, "leaf"), Place(Read(shape, "at", Vector3.Zero) + Pose(shape)), Read(shape, "r", 0.5f)); break;
            case "flag": Flag(shape); break;
            case "fence": Fence(shape); break;
            case "crops": Crops(shape); break;
            case "tree": Tree(shape); break;
            default: throw new ContentException(shape.Place, "SKE03", $"Nobody knows how to draw a {shape.Name}");
        }
    }

    private static T Read<T>(SourceElement shape, string name, T otherwise) => SketchFile.Read(shape, name, otherwise);

    /// <summary>
    /// An unknown name gives the default colour without any error, so this is meant for names
    /// written in the code. Names from a sketch go through Color, which reports them.
    /// </summary>
    private static SketchColor Paint(string name) => SketchColor.TryParse(name, out var color) ? color : default;

    /// <summary>
    /// Looks up the attribute in three steps: "faction" gives the Faction paint, a missing
    /// attribute gives the paint named by otherwise, and the rest must parse or raises SKE04.
    /// </summary>
    private SketchColor Color(SourceElement shape, string otherwise, string name = "color")
    {
        if (shape[name] == "faction")
            return Faction;
        if (shape.Find(name) is not { } attribute)
            return Paint(otherwise);
        return SketchColor.TryParse(attribute.Value, out var color)
            ? color
            : throw new ContentException(attribute.Place, "SKE04", $"There is no paint \"{attribute.Value}\"");
    }

    /// <summary>
    /// Turns about the y axis. A quarter turn takes (1, 0, 0) to (0, 0, 1); without Turn the angle
    /// is 0 and the place is unchanged.
    /// </summary>
    private Vector3 Place(Vector3 at)
    {
        var (sin, cos) = MathF.SinCos(Turn ?? 0);
        return new Vector3(at.X * cos - at.Z * sin, at.Y, at.X * sin + at.Z * cos);
    }

    /// <summary>Ground that is paved or dug.</summary>
    private void Floor(SourceElement shape)
    {
        // The size is halved here, so the corners lie at the middle plus or minus size.
        var (at, size, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", Vector2.One) / 2, Color(shape, "stone"));
        pen.Face(color, Read(shape, "edge", true), at + new Vector3(-size.X, 0, -size.Y), at + new Vector3(-size.X, 0, size.Y),
            at + new Vector3(size.X, 0, size.Y), at + new Vector3(size.X, 0, -size.Y));
        // Lines start one step inside the edge and stop short of the opposite one: a width of 2
        // with tiles of 0.5 gets lines at 0.5, 1 and 1.5. The test for step > 0 is needed, as a
        // step of 0 would never reach the end.
        var step = Read(shape, "tiles", 0f);
        for (var way = step; step > 0 && way < size.X * 2 - 0.01f; way += step)
            pen.Line(color.Darker(0.3f), 1.4f, 0.45f, at + new Vector3(way - size.X, 0, -size.Y), at + new Vector3(way - size.X, 0, size.Y));
        for (var way = step; step > 0 && way < size.Y * 2 - 0.01f; way += step)
            pen.Line(color.Darker(0.3f), 1.4f, 0.45f, at + new Vector3(-size.X, 0, way - size.Y), at + new Vector3(size.X, 0, way - size.Y));
    }

    private void Box(SourceElement shape)
    {
        // "at" is the middle of the underside, not of the solid.
        var (at, size) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", Vector3.One));
        var (color, slope) = (Color(shape, "plaster"), Read(shape, "slope", 0f));
        // The size is width, height and depth, as places are x, y and z.
        var (x, z, y) = (size.X / 2, size.Z / 2, size.Y);
        // What stands higher, such as an upper floor, throws no shadow on the ground.
        if (at.Y == 0)
            pen.Shadow(at, new Vector2(size.X, size.Z), y);
        // Front is the corner nearest to the camera and back the farthest. Only the two walls that
        // meet at the front and the top are drawn, since the others can't be seen.
        var (front, left, right, back) = (at + new Vector3(-x, 0, -z), at + new Vector3(-x, 0, z), at + new Vector3(x, 0, -z), at + new Vector3(x, 0, z));
        // Moves a corner up and, by slope, towards the middle on both axes. With a width and depth
        // of 2, a height of 1 and a slope of 0.25, the corner (-1, 0, -1) gets its top at (-0.75,
        // 1, -0.75). A negative slope makes the box wider at the top.
        Vector3 Top(Vector3 corner) => corner + new Vector3(corner.X < at.X ? slope : -slope, y, corner.Z < at.Z ? slope : -slope);
        pen.Face(color, true, front, left, Top(left), Top(front));
        pen.Face(color.Darker(0.24f), true, front, right, Top(right), Top(front));
        // A top colour with an alpha of 0 counts as not given, and the wall's colour is lightened
        // instead.
        pen.Face(Color(shape, "", "top") is { Value.A: > 0 } top ? top : color.Lighter(0.18f), true, Top(front), Top(left), Top(back), Top(right));
        Decorate(shape, front, Top(front), left, Top(left), color, 1);
        Decorate(shape, front, Top(front), right, Top(right), color.Darker(0.24f), 2);
    }

    /// <summary>Joints, timber, windows and a door on one wall.</summary>
    /// <param name="side">1 for the left one, 2 for the right one.</param>
    private void Decorate(SourceElement shape, Vector3 near, Vector3 nearTop, Vector3 far, Vector3 farTop, SketchColor color, int side)
    {
        // Maps a place on the wall to space: u runs from the near corner (0) to the far one (1), v
        // from the foot (0) to the top (1). Because it mixes the real corners, everything drawn
        // with it follows a sloping wall.
        Vector3 At(float u, float v) => Vector3.Lerp(Vector3.Lerp(near, far, u), Vector3.Lerp(nearTop, farTop, u), v);
        void Panel(SketchColor paint, float u, float v, float width, float height)
            => pen.Face(paint, true, At(u, v), At(u + width, v), At(u + width, v + height), At(u, v + height));

        // Lengths in cells are divided by these to become parts of the wall, so a window is the
        // same size on a short wall and on a long one.
        var (length, height) = (Vector3.Distance(near, far), nearTop.Y - near.Y);
        var joints = Read(shape, "joints", 0f);
        // Each row draws its horizontal joint and the upright ones below it. Upright joints are
        // two units apart and shifted by one in every other row: with joints of 0.25 on a wall of
        // length 1, row 1 has one at 0.5 and row 2 has them at 0.25 and 0.75.
        for (var row = 1; joints > 0 && row * joints < height - 0.01f; row++)
        {
            var v = row * joints / height;
            pen.Line(color.Darker(0.35f), 1.4f, 0.5f, At(0, v), At(1, v));
            for (var u = (row % 2 + 1) * joints / length; u < 1; u += joints * 2 / length)
                pen.Line(color.Darker(0.35f), 1.4f, 0.5f, At(u, v), At(u, MathF.Max(v - joints / height, 0)));
        }
        var planks = Read(shape, "planks", 0f);
        for (var u = planks / length; planks > 0 && u < 0.99f; u += planks / length)
            pen.Line(color.Darker(0.35f), 1.4f, 0.5f, At(u, 0), At(u, 1));
        // Counts the bays, not the posts: 3 gives four posts, at 0, 1/3, 2/3 and 1. Testing timber
        // > 0 first also keeps 0 from being used as a divisor.
        var timber = Read(shape, "timber", 0);
        for (var i = 0; timber > 0 && i <= timber; i++)
            pen.Line(side == 1 ? Wood : Wood.Darker(0.2f), 4.5f, 1, At((float)i / timber, 0.03f), At((float)i / timber, 0.97f));
        if (timber > 0)
        {
            pen.Line(side == 1 ? Wood : Wood.Darker(0.2f), 4.5f, 1, At(0, 0.5f), At(1, 0.5f));
            pen.Line(side == 1 ? Wood : Wood.Darker(0.2f), 4.5f, 1, At(0, 0.04f), At(1, 0.04f));
        }
        // The door attribute is a set of bits matched against side: 1 puts a door in the left
        // wall, 2 in the right one, 3 in both.
        var hasDoor = (Read(shape, "door", 0) & side) != 0;
        var windows = Read(shape, "windows", 0);
        for (var i = 0; i < windows; i++)
        {
            // Windows sit in the middle of equal parts. Three are at 0.17, 0.5 and 0.83, and a
            // door removes the one at 0.5; two, at 0.25 and 0.75, both stay beside a door.
            var u = (i + 0.5f) / windows;
            if (hasDoor && MathF.Abs(u - 0.5f) < 0.2f)
                continue;
            var (width, tall) = (0.42f / length, 0.42f / height);
            // The frame is 0.05 larger than the pane on each side and has to be drawn first, or it
            // would cover the light.
            Panel(Paint("bark"), u - width / 2 - 0.05f / length, 0.45f - 0.05f / height, width + 0.1f / length, tall + 0.1f / height);
            Panel(Paint("light"), u - width / 2, 0.45f, width, tall);
        }
        // The door is 1.15 cells high, but takes at most 0.9 of a low wall.
        if (hasDoor)
            Panel(Paint("bark"), 0.5f - 0.38f / length, 0, 0.76f / length, MathF.Min(1.15f / height, 0.9f));
    }

    /// <summary>Tiles or straw with hanging edges. The ridge runs along the longer side.</summary>
    private void Roof(SourceElement shape)
    {
        var (at, size, height) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", Vector2.One) / 2, Read(shape, "height", 1f));
        var (color, ridge) = (Color(shape, "teal"), Read(shape, "ridge", 0f) / 2);
        // Half the length of the ridge on each axis. A roof of 4 by 2 has the halves 2 and 1, so
        // its ridge runs from -1 to 1 along x. On a square without "ridge" both are 0 and the roof
        // ends in a point.
        var (alongX, alongZ) = size.X >= size.Y ? (size.X - size.Y + ridge, 0f) : (0f, size.Y - size.X + ridge);
        var (near, far) = (at + new Vector3(-alongX, height, -alongZ), at + new Vector3(alongX, height, alongZ));
        var (front, left, right, back) = (at + new Vector3(-size.X, 0, -size.Y), at + new Vector3(-size.X, 0, size.Y),
            at + new Vector3(size.X, 0, -size.Y), at + new Vector3(size.X, 0, size.Y));
        // Where the ridge's ends belong: along x the right wall has both of them, along z the left one.
        var (leftTop, rightTop) = alongX > 0 ? (near, far) : (far, near);
        // The pen lowers an edge's middle by its sag, so the negative eave bends the lower edges
        // upwards while the positive sag lets the slopes hang.
        var (sag, eave) = (height * 0.24f, -0.14f * MathF.Min(size.X, 1));
        // The two rear slopes come first, then the thickness of the front eaves, then the front
        // slopes with their ribs and the ridge on top. Each sag belongs to the edge from its
        // corner to the next one.
        pen.Sail(color.Darker(0.2f), (rightTop, sag), (right, eave), (back, sag), (far, 0));
        pen.Sail(color, (leftTop, sag), (left, eave), (back, sag), (far, 0));
        var thick = new Vector3(0, 0.13f, 0);
        pen.Sail(Paint("plaster").Darker(0.25f), (front, eave), (right, 0), (right - thick, eave), (front - thick, 0));
        pen.Sail(Paint("plaster").Darker(0.08f), (front, eave), (left, 0), (left - thick, eave), (front - thick, 0));
        pen.Sail(color.Darker(0.22f), (near, sag), (front, eave), (right, sag), (rightTop, 0));
        Ribs(color.Darker(0.22f), near, rightTop, front, right, sag, eave);
        pen.Sail(color.Lighter(0.14f), (near, sag), (front, eave), (left, sag), (leftTop, 0));
        Ribs(color.Lighter(0.14f), near, leftTop, front, left, sag, eave);
        // A roof without a ridge gets a small gold tip instead of the tube.
        if (near != far)
            pen.Tube(color.Darker(0.1f), 0.07f, near, far);
        else
            pen.Tube(Paint("gold"), 0.06f, near, near + new Vector3(0, 0.12f, 0));
    }

    /// <summary>
    /// Draws the lines between the tile rows of one slope, from the ridge down to the eave. It
    /// starts at 1 and stops before count, because the slope's own edges are already outlined.
    /// </summary>
    private void Ribs(SketchColor color, Vector3 ridgeFrom, Vector3 ridgeTo, Vector3 eaveFrom, Vector3 eaveTo, float sag, float eave)
    {
        var count = (int)(Vector3.Distance(eaveFrom, eaveTo) / 0.34f);
        for (var i = 1; i < count; i++)
        {
            var t = (float)i / count;
            // Follows the bent eave, a quadratic curve that leaves the straight line by 2t(1 - t)
            // times its sag. In the middle that is half the sag, so an eave of -0.14 lifts the
            // rib's foot by 0.07.
            var low = Vector3.Lerp(eaveFrom, eaveTo, t) - new Vector3(0, eave * 2 * t * (1 - t), 0);
            pen.Curve(color.Darker(0.4f), 1.6f, 0.38f, Vector3.Lerp(ridgeFrom, ridgeTo, t), low, sag);
        }
    }

    private void Drum(SourceElement shape)
    {
        var (at, radius, height) = (Place(Read(shape, "at", Vector3.Zero) + Pose(shape)), Read(shape, "r", 1f), Read(shape, "height", 1f));
        // Judged after Pose and Place, so a drum that Pose lifts off the ground has no shadow.
        // Flat discs have none either.
        if (at.Y == 0 && height > 0.2f)
            pen.Shadow(at, new Vector2(radius * 1.6f), height);
        var color = Color(shape, "stone");
        pen.Drum(color, Color(shape, "", "top") is { Value.A: > 0 } top ? top : color.Lighter(0.15f), at, radius, Read(shape, "upper", radius), height);
        // Gives two hoops, at 0.2 and 0.75 of the height; the next would be at 1.3. They are
        // slightly wider than the drum's foot.
        for (var ring = 0.2f; Read(shape, "hoops", false) && ring < 1; ring += 0.55f)
            pen.Drum(Paint("iron"), Paint("iron"), at + new Vector3(0, height * ring, 0), radius * 1.01f, 0, 0);
    }

    /// <summary>
    /// A drum with an upper radius of 0. The pen then leaves out the top, so its colour doesn't
    /// matter.
    /// </summary>
    private void Cone(SourceElement shape)
        => pen.Drum(Color(shape, "coral"), default, Place(Read(shape, "at", Vector3.Zero) + Pose(shape)), Read(shape, "r", 1f), 0, Read(shape, "height", 1f));

    /// <summary>Gold, grain or stones in a heap of balls.</summary>
    private void Heap(SourceElement shape)
    {
        var (at, radius, height, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "r", 1f), Read(shape, "height", 0.8f), Color(shape, "gold"));
        var grain = Read(shape, "grain", 0.16f);
        // Stacks four rings, each narrower and higher than the one below, and closes them with a
        // single ball.
        for (var layer = 0f; layer < 1; layer += 0.25f)
        {
            // The number of balls follows from the ring's size and the grain. With a radius of 1
            // and a grain of 0.16 the lowest ring has 8 and the highest 2. Adding 1 keeps a tiny
            // ring from having none, which would leave no divisor for the angles.
            var (ring, count) = (radius * (1 - layer), (int)(radius * (1 - layer) * 7 / (grain * 6)) + 1);
            // From the back to the front.
            foreach (var i in Enumerable.Range(0, count).OrderByDescending(i => MathF.Sin(i * MathF.Tau / count) + MathF.Cos(i * MathF.Tau / count)))
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / count);
                // The remainder spreads up to 0.12 of shade over the balls by their number and
                // layer, so the picture is the same in each run.
                pen.Ball(color.Darker((i * 7 + (int)(layer * 8)) % 5 * 0.03f), at + new Vector3(cos * ring, layer * height, sin * ring), grain);
            }
        }
        pen.Ball(color.Lighter(0.1f), at + new Vector3(0, height, 0), grain);
    }

    private void Flag(SourceElement shape)
    {
        var (at, height, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "height", 1.6f), Color(shape, "red"));
        var (top, cloth) = (at + new Vector3(0, height, 0), Read(shape, "size", new Vector2(0.5f, 0.9f)));
        pen.Tube(Paint("bark"), 0.035f, at, top);
        // Equal steps along +x and -z cancel out in the screen's height, so the cloth points
        // straight to the right in the picture.
        var out1 = new Vector3(cloth.X / 2, 0, -cloth.X / 2);
        pen.Face(color, true, top, top + out1, top + out1 - new Vector3(0, cloth.Y, 0), top - new Vector3(0, cloth.Y, 0));
    }

    /// <summary>Posts and rails. The two far sides are drawn first, the near ones with side="front".</summary>
    private void Fence(SourceElement shape)
    {
        var (at, size, height, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", Vector2.One) / 2, Read(shape, "height", 0.5f), Color(shape, "wood"));
        // A whole fence takes two elements, one without side before whatever it encloses and one
        // with side="front" after it.
        var isFront = shape["side"] == "front";
        // The corner where both drawn sides meet: the nearest one for the front, else the
        // farthest.
        var corner = at + (isFront ? new Vector3(-size.X, 0, -size.Y) : new Vector3(size.X, 0, size.Y));
        var (first, second) = (at + new Vector3(-size.X, 0, size.Y), at + new Vector3(size.X, 0, -size.Y));
        foreach (var (from, to) in isFront ? [(first, corner), (second, corner)] : new[] { (corner, first), (corner, second) })
        {
            var up = new Vector3(0, height, 0);
            // Posts stand about 0.9 apart, with one at each end: a side of 2 has two gaps and
            // three posts. The minimum of 1 keeps a very short side from dividing by 0.
            var count = Math.Max((int)(Vector3.Distance(from, to) / 0.9f), 1);
            pen.Tube(color, 0.04f, from + up * 0.75f, to + up * 0.75f);
            pen.Tube(color, 0.04f, from + up * 0.4f, to + up * 0.4f);
            for (var i = 0; i <= count; i++)
                pen.Tube(color, 0.055f, Vector3.Lerp(from, to, (float)i / count), Vector3.Lerp(from, to, (float)i / count) + up);
        }
    }

    /// <summary>Rows of what grows: ears, or bushes with fruit.</summary>
    private void Crops(SourceElement shape)
    {
        var (at, size, height, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", Vector2.One) / 2, Read(shape, "height", 0.5f), Color(shape, "wheat"));
        // The mere presence of "fruit" turns ears into bushes; its value is the colour of the
        // fruit.
        var (row, isBushy) = (Read(shape, "row", 0.55f), shape.Find("fruit") != null);
        // A fixed start makes the irregular growth come out alike whenever the sketch is drawn.
        var seed = 7;
        // Both loops run from high to low values, that is from far to near, so front plants cover
        // those behind.
        for (var x = size.X; x >= -size.X; x -= row)
        {
            for (var z = size.Y; z >= -size.Y; z -= isBushy ? 0.5f : 0.2f)
            {
                // Gives a number from 0 to 1008, whose remainders serve as small variations. The
                // first is 542, which makes an upright ear of 0.99 times the height.
                seed = (seed * 73 + 31) % 1009;
                var foot = at + new Vector3(x, 0, z);
                if (isBushy)
                {
                    pen.Ball(Paint("leaf").Lighter(seed % 5 * 0.03f), foot + new Vector3(0, height * 0.6f, 0), 0.24f);
                    // Drawn after the bush and shifted towards the camera, so the fruit lies on
                    // the leaves.
                    pen.Ball(Color(shape, "grape", "fruit"), foot + new Vector3(-0.1f, height * 0.5f, -0.05f), 0.08f);
                    continue;
                }
                // An ear leans by up to 0.09 along x and 0.06 along z, and is 0.85 to 1.06 times
                // as high as written.
                var top = foot + new Vector3((seed % 7 - 3) * 0.03f, height * (0.85f + seed % 4 * 0.07f), (seed % 5 - 2) * 0.03f);
                pen.Line(color.Darker(0.28f), 2.6f, 1, foot, top);
                // The upper 40 % of the stalk is drawn again with a thicker line, as the ear.
                pen.Line(color.Lighter(seed % 3 * 0.08f), 5, 1, Vector3.Lerp(foot, top, 0.6f), top);
            }
        }
    }

    private void Tree(SourceElement shape)
    {
        var (at, size, color) = (Read(shape, "at", Vector3.Zero), Read(shape, "size", 1f), Color(shape, "leaf"));
        pen.Shadow(at, new Vector2(size * 0.9f), size * 1.2f);
        pen.Tube(Paint("bark"), 0.12f * size, at, at + new Vector3(0, size * 0.9f, 0));
        if (shape["kind"] == "pine")
        {
            // Three cones from the bottom up, each smaller and lighter. They start 0.5 apart but
            // are 0.85 high, in units of size, so each covers the tip of the one below.
            for (var i = 0; i < 3; i++)
                pen.Drum(color.Lighter(i * 0.06f), default, at + new Vector3(0, size * (0.5f + i * 0.5f), 0), size * (0.6f - i * 0.14f), 0, size * 0.85f);
            return;
        }
        // Listed from the farthest to the nearest, as the balls are drawn in this order and aren't
        // sorted. Later ones are lighter.
        Span<Vector3> crown = [new(0.35f, 1.25f, 0.35f), new(0.45f, 1.2f, -0.35f), new(-0.35f, 1.2f, 0.45f), new(0, 1.7f, 0), new(-0.35f, 1.15f, -0.35f)];
        for (var i = 0; i < crown.Length; i++)
            pen.Ball(color.Lighter(i * 0.03f), at + crown[i] * size, 0.52f * size);
    }
}
