using System.Numerics;

namespace Tovari.Content;

/// <summary>A depth buffer: the visible shape at each pixel and its depth. The camera looks in the direction of -z.</summary>
internal sealed class DepthMap
{
    /// <summary>Distance from a shape at which a ray counts as a hit, in cells.</summary>
    private const float HitDistance = 0.004f;

    private const int MaxRaySteps = 20;
    private const int BlockSize = 8;

    private readonly float density;
    private readonly Vector2 upperLeftCorner;

    /// <param name="density">Pixels per cell.</param>
    public DepthMap(IReadOnlyList<Shape> shapes, Matrix4x4 view, float density, float margin)
    {
        this.density = density;
        var boxes = shapes.Select(s => GetBoundingBox(s, s.ShapeToFigureMatrix * view)).ToArray();
        var low = boxes.Aggregate(new Vector3(float.MaxValue), static (all, box) => Vector3.Min(all, box.Low)) - new Vector3(margin);
        var high = boxes.Aggregate(new Vector3(float.MinValue), static (all, box) => Vector3.Max(all, box.High)) + new Vector3(margin);
        upperLeftCorner = new Vector2(low.X, high.Y);
        (Width, Height) = ((int)MathF.Ceiling((high.X - low.X) * density), (int)MathF.Ceiling((high.Y - low.Y) * density));
        // Depths is longer than needed, because whole vectors are read at the end of the last row, too.
        (Depths, ShapeIndices) = (new float[Width * Height + Points.Count], new short[Width * Height]);
        Array.Fill(Depths, float.MinValue);
        Array.Fill(ShapeIndices, (short)-1);
        // The nearest shapes first, because hidden pixels take less time.
        foreach (var i in Enumerable.Range(0, shapes.Count).OrderByDescending(i => boxes[i].High.Z))
            AddShape(shapes[i], (short)i, shapes[i].ShapeToFigureMatrix * view, boxes[i]);
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>The z coordinate of the visible point at each pixel, in cells: higher values are nearer. float.MinValue for none.</summary>
    public float[] Depths { get; }

    /// <summary>The index of the visible shape at each pixel; -1 for none.</summary>
    public short[] ShapeIndices { get; }

    /// <summary>Returns the position in pixels from the upper left corner. It can be outside the picture.</summary>
    public Vector2 GetPixelPosition(Vector3 at) => new((at.X - upperLeftCorner.X) * density, (upperLeftCorner.Y - at.Y) * density);

    public (int X, int Y) GetPixel(Vector3 at) => GetPixelPosition(at) is var point ? ((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y)) : default;

    /// <summary>Returns whether a shape is in front of a point, by more than the gap.</summary>
    public bool IsHidden(Vector3 point, float gap)
        => GetPixel(point) is var (x, y) && x >= 0 && y >= 0 && x < Width && y < Height && Depths[y * Width + x] > point.Z + gap;

    /// <summary>Returns the visible point at a pixel. If there is none, only x and y are valid.</summary>
    public Vector3 GetVisiblePoint(int x, int y) => new(upperLeftCorner.X + (x + 0.5f) / density, upperLeftCorner.Y - (y + 0.5f) / density, Depths[y * Width + x]);

    private static (Vector3 Low, Vector3 High) GetBoundingBox(Shape shape, Matrix4x4 shapeToView)
    {
        var (from, to) = (Vector3.Transform(Vector3.Zero, shapeToView), Vector3.Transform(new Vector3(0, shape.Length, 0), shapeToView));
        return (Vector3.Min(from, to) - new Vector3(shape.MaxRadius), Vector3.Max(from, to) + new Vector3(shape.MaxRadius));
    }

    /// <summary>Adds a shape. Tests whole blocks of pixels first, to skip those that the shape doesn't touch.</summary>
    private void AddShape(Shape shape, short shapeIndex, Matrix4x4 shapeToView, (Vector3 Low, Vector3 High) box)
    {
        Matrix4x4.Invert(shapeToView, out var viewToShape);
        var ray = new Points(Vector3.TransformNormal(-Vector3.UnitZ, viewToShape));
        var (right, down) = (Vector3.TransformNormal(Vector3.UnitX / density, viewToShape), Vector3.TransformNormal(-Vector3.UnitY / density, viewToShape));
        var start = Vector3.Transform(new Vector3(upperLeftCorner, box.High.Z), viewToShape) + (right + down) / 2;
        var ((left, top), (last, bottom)) = (GetPixel(box.Low with { Y = box.High.Y }), GetPixel(box.High with { Y = box.Low.Y }));
        (last, bottom) = (Math.Min(last, Width - 1), Math.Min(bottom, Height - 1));
        // The margin is slightly larger than the distance from the centre of a block to its corners (0.71 of its size).
        var (margin, maxRayLength) = (new Vector<float>(BlockSize * 0.75f / density), new Vector<float>(box.High.Z - box.Low.Z));
        for (var y = Math.Max(top, 0); y <= bottom; y += BlockSize)
        {
            for (var x = Math.Max(left, 0); x <= last; x += BlockSize * Points.Count)
            {
                var near = Find(x + BlockSize / 2, BlockSize, y + BlockSize / 2, Vector<float>.Zero, margin, maxRayLength);
                for (var i = 0; i < Points.Count && x + i * BlockSize <= last; i++)
                {
                    if (near[i] < float.MaxValue)
                        TraceBlock(x + i * BlockSize, y, new Vector<float>(near[i]));
                }
            }
        }

        void TraceBlock(int x, int y, Vector<float> near)
        {
            for (var row = y; row < Math.Min(y + BlockSize, Height); row++)
            {
                for (var column = x; column < Math.Min(x + BlockSize, Width); column += Points.Count)
                {
                    var at = row * Width + column;
                    var distances = Find(column, 1, row, near, Vector<float>.Zero, Vector.Min(maxRayLength, new Vector<float>(box.High.Z) - new Vector<float>(Depths, at)));
                    if (Vector.EqualsAll(distances, new Vector<float>(float.MaxValue)))
                        continue;
                    for (var i = 0; i < Math.Min(Points.Count, Width - column); i++)
                    {
                        if (distances[i] < float.MaxValue)
                            (Depths[at + i], ShapeIndices[at + i]) = (box.High.Z - distances[i], shapeIndex);
                    }
                }
            }
        }

        // Casts rays from several pixels of a row. Returns the distance at which each reaches the margin around the shape, or float.MaxValue.
        Vector<float> Find(int x, int spacing, int y, Vector<float> distance, Vector<float> margin, Vector<float> maxDistance)
        {
            var from = new Points(start + down * y) + new Points(right) * Vector.ConvertToSingle(Vector<int>.Indices * spacing + new Vector<int>(x));
            var found = new Vector<float>(float.MaxValue);
            var isSearching = Vector.LessThan(distance, maxDistance);
            for (var step = 0; step < MaxRaySteps && isSearching != Vector<int>.Zero; step++)
            {
                var gap = shape.GetDistance(from + ray * distance) - margin;
                var isHit = Vector.LessThan(gap, new Vector<float>(HitDistance)) & isSearching;
                found = Vector.ConditionalSelect(isHit, distance, found);
                distance += gap;
                isSearching = Vector.AndNot(isSearching, isHit) & Vector.LessThan(distance, maxDistance);
            }
            return found;
        }
    }
}
