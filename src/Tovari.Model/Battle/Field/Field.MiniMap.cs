namespace Tovari;

/// <summary>
/// Finds approximately the nearest building to a point, without measuring all distances. Four coarse grids store the nearest buildings for each of
/// their cells, and the results for the cells around the point are combined.
/// </summary>
public partial class Field
{
    private MiniMapCollection<Building>? buildingMiniMap;

    /// <summary>
    /// Returns approximately the nearest building to a point. Unreliable after buildings have been added, moved or destroyed, because the grids are
    /// only created at the first call.
    /// </summary>
    public MapElement? Highlight(VectorFixedPoint2 v) => (buildingMiniMap ??= new(this)).GetClosest(v);

    public class MiniMapCollection<T> where T : MapElement
    {
        /// <summary>Up to this number of elements, distances are measured directly.</summary>
        private const int MIN_BUILDINGS = 2;

        private static readonly int[] SIZES = [17, 11, 7, 6];

        /// <summary>Weight of each grid's result.</summary>
        private static readonly FixedPoint[] SCALINGS =
            [FixedPoint.ONE, FixedPoint.CreateFromRaw(225), FixedPoint.CreateFromRaw(137), FixedPoint.CreateFromRaw(251)];

        private readonly Field field;
        private readonly List<T> elements;
        private readonly Dictionary<T, FixedPoint> scores = [];
        private MiniMap<T>[] maps = [];

        public MiniMapCollection(Field field)
        {
            this.field = field;
            elements = [.. field.mapElements.OfType<T>()];
            if (elements.Count > MIN_BUILDINGS)
                maps = [.. SIZES.Select(size => new MiniMap<T>(size, field, elements))];
        }

        /// <summary>Returns null if there is no element. Call <see cref="Remove"/> first for elements that were destroyed.</summary>
        public T? GetClosest(VectorFixedPoint2 pos)
        {
            if (maps.Length == 0)
                return elements.MinBy(element => (GetSqrDistance(element, pos), element.ObjectId));

            scores.Clear();
            for (var k = 0; k < maps.Length; k++)
            {
                foreach (var (element, weight) in maps[k].GetClosest(pos))
                    scores[element] = scores.GetValueOrDefault(element) + weight * SCALINGS[k];
            }
            return scores.Keys.MinBy(element => (-scores[element].GetRaw(), GetSqrDistance(element, pos), element.ObjectId));
        }

        public void Remove(T elem)
        {
            if (!elements.Remove(elem))
                return;
            if (elements.Count <= MIN_BUILDINGS)
                Destroy();
            foreach (var map in maps)
                map.Remove(elem);
        }

        public void Destroy() => maps = [];

        private int GetSqrDistance(T element, VectorFixedPoint2 pos) =>
            (pos - element.GetNearestMapPositionFixed(field.Map.GetPosFromFixedPointPosition(pos))).SqrMagnitude.GetRaw();
    }

    /// <summary>
    /// One of the four coarse grids that cover the field. Each cell stores its nearest element, or several if they are equally near.
    /// </summary>
    private class MiniMap<T> where T : MapElement
    {
        private readonly int size;
        private readonly Field field;
        private readonly List<T> elements;
        private readonly List<T>[] cells;
        private readonly Dictionary<T, FixedPoint> weights = [];

        public MiniMap(int size, Field field, List<T> elements)
        {
            (this.size, this.field, this.elements) = (size, field, elements);
            cells = new List<T>[size * size];
            for (var cell = 0; cell < cells.Length; cell++)
                cells[cell] = FindNearest(cell);
        }

        /// <summary>
        /// Returns the elements of the 2 × 2 cells around a position with their weights. Cells outside of the grid are ignored. The result is
        /// only valid until the next call.
        /// </summary>
        public Dictionary<T, FixedPoint> GetClosest(VectorFixedPoint2 v)
        {
            weights.Clear();
            var (x0, x1, wx) = GetCellRange(v.x);
            var (y0, y1, wy) = GetCellRange(v.y);
            for (var i = y0; i <= y1; i++)
            {
                for (var j = x0; j <= x1; j++)
                {
                    var weight = (j == x0 ? wx : FixedPoint.ONE - wx) * (i == y0 ? wy : FixedPoint.ONE - wy);
                    foreach (var element in cells[i * size + j])
                    {
                        // An upgrade may have replaced the element by another one at the same position.
                        if (field.GetMapElement<T>(element.MapPosition) is { } standing)
                            weights[standing] = weights.GetValueOrDefault(standing) + weight;
                    }
                }
            }
            return weights;
        }

        public void Remove(T element)
        {
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if (cells[cell].Remove(element) && cells[cell].Count == 0)
                    cells[cell] = FindNearest(cell);
            }
        }

        private List<T> FindNearest(int cell)
        {
            var (x, y) = (cell % size, cell / size);
            var centre = new VectorFixedPoint2((2 * x + 1) * EXPECTED_WIDTH, (2 * y + 1) * EXPECTED_HEIGHT) / (2 * size);
            var pos = field.Map.GetPosFromFixedPointPosition(centre);
            var nearest = new List<T>();
            var best = int.MaxValue;
            foreach (var element in elements)
            {
                var gridPosition = element.GetNearestMapPositionFixed(pos) * size / EXPECTED_WIDTH;
                var (dx, dy) = (gridPosition.x.ToInt() - x, gridPosition.y.ToInt() - y);
                var cost = dx * dx + dy * dy;
                if (cost > best)
                    continue;
                if (cost < best)
                    nearest.Clear();
                best = cost;
                nearest.Add(element);
            }
            return nearest;
        }

        /// <summary>
        /// Returns the two grid cells nearest to a coordinate along one axis, and the weight of the first one. At an edge, both are the same cell.
        /// </summary>
        private (int First, int Last, FixedPoint Weight) GetCellRange(FixedPoint v)
        {
            var start = v * size / EXPECTED_WIDTH - FixedPoint.HALF;
            var first = start.ToInt();
            if (first < 0)
                return (0, 0, FixedPoint.ONE);
            return first + 1 >= size
                ? (size - 1, size - 1, FixedPoint.ONE)
                : (first, first + 1, FixedPoint.ONE - start.GetFractionalPart());
        }
    }
}
