/*
 * Provides a small field for path finding tests, on which elements can be placed, opened, lifted
 * and destroyed. Place settles an element, enters it in the lists and writes its footprint into
 * the walk cost grids; Lift and Destroy undo this. The element array, the list of living elements
 * and the cost grids describe the same state, so changes should go through these methods.
 * CreateRandom fills a field reproducibly from a seed.
 */
namespace Tovari;

/// <summary>A field with just the grids that path finding reads. Elements are placed by column and row.</summary>
internal class PathField : Field
{
    public const int SIZE = 84;

    /// <summary>
    /// Holds the element at each position, for every cell of its rectangle, or null where the field
    /// is free.
    /// </summary>
    private readonly MapElement?[] elements = new MapElement?[SIZE * SIZE];
    private readonly List<MapElement> alive = [];
    /// <summary>
    /// Null until first read. From then on Write and Open must update it too, because it isn't
    /// derived from WalkCostMap again.
    /// </summary>
    private Map? jumpableWalkCostMap;
    private ReachableMap? reachableMap;

    public PathField() => WalkCostMap.Clear(WalkCost.FREE);

    public override Map Map { get; } = new(SIZE, SIZE);

    public override Map WalkCostMap { get; } = new(SIZE, SIZE);

    /// <summary>
    /// Copies the walk costs and caps them at JUMPABLE, so obstacles with a higher cost become
    /// passable by jumping.
    /// </summary>
    public override Map JumpableWalkCostMap => jumpableWalkCostMap ??=
        new Map([.. WalkCostMap.GetData().Select(cost => Math.Min(cost, WalkCost.JUMPABLE))], SIZE, SIZE);

    public override ReachableMap ReachableMap => reachableMap ??= new ReachableMap(this);

    public override bool IsWall(int pos) => elements[pos] is Wall;

    /// <summary>
    /// A wall is judged by its own state, other elements by the cost of the cell, so the floor
    /// within a building's rectangle stays walkable.
    /// </summary>
    public override bool IsWalkable(int pos) => elements[pos] switch
    {
        null => true,
        Wall wall => wall.IsDisabled,
        _ => WalkCostMap[pos] != WalkCost.BLOCKED,
    };

    public override IReadOnlyCollection<MapElement> GetAlivedMapElementsByType(Type type) => [.. alive.Where(type.IsInstanceOfType)];

    /// <summary>
    /// Squared distances give the same order without a root. The result is null if no living
    /// element has the type.
    /// </summary>
    public override MapElement? GetNearestMapElement(VectorFixedPoint2 position, Type type) =>
        alive.Where(type.IsInstanceOfType).MinBy(element => (element.GetCenterPosition() - position).SqrMagnitude.GetRaw());

    public T Place<T>(T element, int x, int y)
        where T : MapElement, IPlaced
    {
        // Must come first, since the positions and the footprint depend on where the element was
        // settled. Place doesn't check whether the cells are free; call IsFree before.
        element.Settle(this, Map.GetPosFromXY(x, y));
        alive.Add(element);
        foreach (var pos in element.GetPositions())
            elements[pos] = element;
        Write(element);
        return element;
    }

    /// <summary>Writes an element's footprint into the grids, again after a wall was closed.</summary>
    public void Write(MapElement element)
    {
        element.FillRoomData(WalkCostMap.GetData(), false);
        if (jumpableWalkCostMap != null)
            element.FillRoomData(jumpableWalkCostMap.GetData(), true);
    }

    public void Destroy(MapElement element)
    {
        ((IPlaced)element).Fall();
        // The element has already fallen and left the grids when the observers run, so they see
        // the field without it.
        Lift(element);
        ExecuteMapElementDestroyObservers(element);
    }

    /// <summary>Takes an element off the field without destroying it.</summary>
    public void Lift(MapElement element)
    {
        alive.Remove(element);
        foreach (var pos in element.GetPositions())
            elements[pos] = null;
        Open(element, WalkCost.FREE);
    }

    /// <summary>Clears an element's rectangle in the grids.</summary>
    public void Open(MapElement element, short walkCost)
    {
        // Sets every cell of the rectangle, whereas Write leaves the choice of cells to the
        // element.
        foreach (var pos in element.GetPositions())
        {
            WalkCostMap[pos] = walkCost;
            if (jumpableWalkCostMap != null)
                jumpableWalkCostMap[pos] = walkCost;
        }
    }

    /// <summary>
    /// The square must lie within the field, as positions aren't checked.
    /// </summary>
    public bool IsFree(int x, int y, int size) =>
        new VectorInt2(size, size).All().All(cell => elements[Map.GetPosFromXY(x + cell.x, y + cell.y)] == null);

    /// <summary>Buildings with a ring of floor and walls, all on even cells, none on another.</summary>
    public static PathField CreateRandom(int seed, int buildings, int walls)
    {
        var random = new Random(seed);
        var field = new PathField();
        // The limit ends the search on a crowded field, which may then have fewer elements than
        // requested.
        for (var tries = 0; tries < 4000 && (buildings > 0 || walls > 0); tries++)
        {
            // Gives even cells from 6 to 72. A building of 6 cells at 72 ends at 77, still inside
            // the 84.
            var (x, y) = (random.Next(3, 37) * 2, random.Next(3, 37) * 2);
            var size = buildings > 0 ? 6 : 2;
            if (!field.IsFree(x, y, size))
                continue;
            // Buildings come first. Once their count is 0 it just goes on falling below zero, so
            // each later hit places a wall.
            if (buildings-- > 0)
                field.Place(random.Next(2) == 0 ? new House() : new Tower(), x, y);
            else if (walls-- > 0)
                field.Place(new Fence(), x, y);
        }
        return field;
    }

    public interface IPlaced
    {
        void Settle(Field field, int pos);

        void Fall();
    }

    public class House : MapElement, IPlaced
    {
        /// <summary>
        /// One array serves all houses and towers, so it must not be changed.
        /// </summary>
        private static readonly bool[,] rooms = CreateRooms();

        public override bool[,] GetRoomsInternal() => rooms;

        /// <summary>
        /// One hit point is enough to count as alive until Fall sets it to 0.
        /// </summary>
        public void Settle(Field field, int pos) => (Field, mapPosition, hp) = (field, pos, 1);

        public void Fall() => hp = 0;

        private static bool[,] CreateRooms()
        {
            var created = new bool[6, 6];
            // The array is indexed by row, then column. The outer ring is true, 20 of 36 cells,
            // and the inner 4 × 4 are false.
            foreach (var cell in new VectorInt2(6, 6).All())
                created[cell.y, cell.x] = cell.x is 0 or 5 || cell.y is 0 or 5;
            return created;
        }
    }

    /// <summary>
    /// A second building type for searches by type. A search for House finds towers too.
    /// </summary>
    public class Tower : House;

    public class Fence : Wall, IPlaced
    {
        public void Settle(Field field, int pos) => (Field, mapPosition, hp) = (field, pos, 1);

        public void Fall() => hp = 0;

        /// <summary>
        /// Changes only the wall's own state. The grids keep their costs until Open or Write is
        /// called.
        /// </summary>
        public void SetJumpable(bool jumpable) => disableCount = jumpable ? 1 : 0;
    }
}
