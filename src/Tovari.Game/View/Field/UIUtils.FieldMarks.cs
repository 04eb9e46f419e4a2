using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Draws debug marks on the field, which disappear after <c>duration</c> seconds. Draws nothing if there is no field.</summary>
public static partial class UIUtils
{
    private const float MarkHalfWidth = 0.15f;
    private const int MarkFontSize = 10;

    // Distances of small outlines and of texts from the edge of their cell: 1/8 and 1/64 of a cell.
    private static readonly FixedPoint SmallTileInset = FixedPoint.CreateFromRaw(32);
    private static readonly FixedPoint TextTileInset = FixedPoint.CreateFromRaw(4);

    /// <summary>Draws the outline of a cell, and lines from its corners to <paramref name="centre"/> unless that is null.</summary>
    public static void DrawFieldTile(int x, int y, Color color, float duration, VectorFixedPoint2? centre = null)
        => DrawCell(x, y, FixedPoint.ZERO, color, duration, centre);

    /// <summary>Draws the outline a little inside the cell, so that adjacent outlines don't overlap.</summary>
    public static void DrawFieldTileSmall(int x, int y, Color color, float duration, VectorFixedPoint2? centre = null)
        => DrawCell(x, y, SmallTileInset, color, duration, centre);

    public static void DrawTextTile(int x, int y, string text, Color color, float duration)
    {
        if (GameEnvironment.GetFieldComponent() is not { } field || GameEnvironment.GetMainCamera() is not { } camera)
            return;
        // On the screen, x increases to the right, so the text starts at the lower x.
        var middle = FixedPoint.Create(y) + FixedPoint.HALF;
        var left = ToWorld(field, new(FixedPoint.Create(x) + TextTileInset, middle));
        var right = ToWorld(field, new(FixedPoint.Create(x + 1) - TextTileInset, middle));
        var label = new TextLayout { Text = text, FontSize = MarkFontSize, Bold = true, Color = color, Pivot = Pivot.TopLeft };
        field.SceneObject.GetOrAddComponent<ImmediateDrawComponent>().AddTask(Draw, duration);

        void Draw()
        {
            var (from, to) = (camera.WorldToScreen(left), camera.WorldToScreen(right));
            if (from.X < Screen.Width && to.X > 0 && from.Y < Screen.Height && to.Y > 0)
                Immediate.DrawText(camera, label, new Vector2(from.X, to.Y));
        }
    }

    /// <summary>Draws a slanting quadrilateral through two opposite corners of the box.</summary>
    public static void DrawWorldBoundingBox(Bounds bounds, Color color, float duration)
    {
        var (min, max, middle) = (bounds.Min, bounds.Max, bounds.Center.Y);
        if (GameEnvironment.GetFieldComponent() is { } field)
            DrawMark(field, color, duration, max, new(min.X, middle, max.Z), min, new(max.X, middle, min.Z), max);
    }

    public static void DrawLine(VectorFixedPoint2 start, VectorFixedPoint2 end, Color color, float duration)
    {
        if (GameEnvironment.GetFieldComponent() is { } field)
            DrawMark(field, color, duration, ToWorld(field, start), ToWorld(field, end));
    }

    /// <summary>Draws a line between the centres of two cells.</summary>
    public static void DrawLine(int startIndex, int endIndex, Color color, float duration)
    {
        if (GameEnvironment.GetFieldComponent() is { Field.Map: var map })
            DrawLine(map.GetFixedPointPositionFromMapPosition(startIndex), map.GetFixedPointPositionFromMapPosition(endIndex), color, duration);
    }

    /// <summary>
    /// Draws a rectangle and its centre line. The line begins at <paramref name="start"/>, and its angle has the given sine and cosine.
    /// </summary>
    /// <param name="width">Distance from the centre line to either side.</param>
    public static void DrawRectangle(
        VectorFixedPoint2 start, FixedPoint sin, FixedPoint cos, FixedPoint width, FixedPoint length, Color color, float duration)
    {
        var (forward, side) = (new VectorFixedPoint2(cos * length, sin * length), new VectorFixedPoint2(sin * width, -cos * width));
        DrawLine(start, start + forward, color, duration);
        DrawLine(start + side, start + side + forward, color, duration);
        DrawLine(start - side, start - side + forward, color, duration);
        DrawLine(start + side, start - side, color, duration);
        DrawLine(start + side + forward, start - side + forward, color, duration);
    }

    /// <summary>Draws all cells in range, including those outside the field.</summary>
    public static void DrawRangeCondition(RangeCondition range, Color color, float duration)
    {
        var centre = range.Position;
        foreach (var offset in RangeMatrix.Get(range).GetInRangeXYsArray())
            DrawFieldTileSmall(centre.x.ToInt() + offset.x, centre.y.ToInt() + offset.y, color, duration);
    }

    /// <summary>Calls <paramref name="posFunc"/> for each cell in range that is on the current field.</summary>
    public static void DrawRangeConditionWithCondition(RangeCondition range, Action<int, int> posFunc)
    {
        if (GameEnvironment.GetFieldComponent() is not { Field.Map: var map })
            return;
        var centre = range.Position;
        foreach (var offset in RangeMatrix.Get(range).GetInRangeXYsArray())
        {
            var (x, y) = (centre.x.ToInt() + offset.x, centre.y.ToInt() + offset.y);
            if (map.IsOnMap(x, y))
                posFunc(x, y);
        }
    }

    private static void DrawCell(int x, int y, FixedPoint inset, Color color, float duration, VectorFixedPoint2? centre)
    {
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return;
        var (left, right) = (FixedPoint.Create(x) + inset, FixedPoint.Create(x + 1) - inset);
        var (low, high) = (FixedPoint.Create(y) + inset, FixedPoint.Create(y + 1) - inset);
        VectorFixedPoint2[] corners = [new(right, high), new(right, low), new(left, low), new(left, high)];
        DrawMark(field, color, duration, [.. corners.Append(corners[0]).Select(corner => ToWorld(field, corner))]);
        if (centre is { } middle)
            Array.ForEach(corners, corner => DrawLine(corner, middle, color, duration));
    }

    private static Vector3 ToWorld(FieldComponent field, VectorFixedPoint2 position) => field.GetWorldPositionFromFixedPointPosition(position);

    /// <summary>Draws lines from corner to corner, as flat strips.</summary>
    private static void DrawMark(FieldComponent field, Color color, float duration, params Vector3[] corners)
    {
        var vertices = new List<Vector3>();
        var triangles = new List<ushort>();
        for (var i = 1; i < corners.Length; i++)
        {
            var (from, to, firstVertex) = (corners[i - 1], corners[i], vertices.Count);
            var side = Vector3.Normalize(Vector3.Cross(to - from, Vector3.UnitY)) * MarkHalfWidth;
            vertices.AddRange([from - side, from + side, to + side, to - side]);
            triangles.AddRange([(ushort)firstVertex, (ushort)(firstVertex + 1), (ushort)(firstVertex + 2), (ushort)firstVertex, (ushort)(firstVertex + 2), (ushort)(firstVertex + 3)]);
        }
        var mark = new SceneObject("Mark", field.Transform).AddComponent<MeshRenderer>();
        (mark.Mesh, mark.Color) = (new Mesh([.. vertices], new Vector2[vertices.Count], [.. triangles]), color);
        mark.SortingOrder = short.MaxValue;
        Scene.Destroy(mark.SceneObject, duration);
    }
}
