namespace Tovari;

/// <summary>Selects the positions to which the citizen walks.</summary>
public partial class Citizen
{
    // Longest paths, in cells: to a person or building that the citizen looks at, and to a building that he enters.
    private const int MAX_PATH_TO_LOOK = 30;
    private const int MAX_PATH_TO_VISIT = 150;

    // The square of a little less than 3 cells, as a raw fixed-point number. Citizens usually don't set out for nearer buildings.
    private const int NEAR_SQR_DISTANCE = 2048;

    private readonly Neighbours neighbours = new(unit);

    private ITwoWayEnumerator<int>? path;
    private int wanderDirection;
    private int wanderAvoidDirection;

    public VectorFixedPoint2 GetTargetPosition()
    {
        switch (policy)
        {
            case Policy.Immobile or Policy.Conversation:
                return unit.Position;
            case Policy.Wander:
                return GetEmptyNeighborPos();
            case Policy.Interact:
                return GetNextInteractPosition();
            case Policy.GotoBuilding:
                return GetNextGotoBuildingPosition();
            case Policy.RunCircles:
                return GetNextRunCirclesPosition();
            default:
                LogService.LogWarning("Unimplemented policy: " + policy);
                return unit.Position;
        }
    }

    private VectorFixedPoint2 ToPosition(int cell) => unit.Field.Map.GetFixedPointPositionFromMapPosition(cell);

    private ITwoWayEnumerator<int> FindPath(int start, int goal) => PathSearch.Get(unit.Field).Find(start, goal);

    /// <summary>Returns the next position of a stroll: mostly a cell straight ahead, without other people.</summary>
    private VectorFixedPoint2 GetEmptyNeighborPos()
    {
        neighbours.Clear();
        var canGoStraight = false;
        if (wanderDirection < 0)
        {
            for (var direction = 0; direction < Neighbours.DirectionCount; direction++)
                neighbours.TryAdd(direction);
        }
        else
        {
            for (var i = 0; i < 3; i++)
                neighbours.TryAdd(wanderDirection);
            canGoStraight = neighbours.Count > 0;
            for (var turn = 1; turn <= 4 && (turn == 1 || neighbours.Count == 0); turn++)
            {
                neighbours.TryAdd(wanderDirection - turn);
                neighbours.TryAdd(wanderDirection + turn);
            }
        }
        if (neighbours.Count == 0)
            return unit.Position;

        var chosen = RandomUtils.RangeNonSync(0, neighbours.Count);
        if (neighbours[chosen].Direction == wanderAvoidDirection && neighbours.Count > 1)
            chosen = (chosen + 1) % neighbours.Count;
        var (cell, picked) = neighbours[chosen];
        if (canGoStraight && RandomUtils.RangeNonSync(0, 4) != 0)
            wanderAvoidDirection = Neighbours.Wrap(2 * wanderDirection - picked);
        else
            (wanderDirection, wanderAvoidDirection) = (picked, -1);
        return ToPosition(cell);
    }

    private VectorFixedPoint2 GetNextInteractPosition()
    {
        if (attentionElem is MapElement element)
        {
            // The citizen looks at the element from where he stands, but only if he could walk to it.
            if (DoPathfindingMapElement(element, MAX_PATH_TO_LOOK, out _))
                return Arrive();
            policyTimeRemaining = 0;
            return unit.Position;
        }
        if (path == null)
        {
            if (attentionElem is Unit)
                CalculatePathToUnit(null);
            else
                policyTimeRemaining = 0;
        }
        if (path == null)
            return Arrive();
        if (path.Count > MAX_PATH_TO_LOOK)
        {
            (policyTimeRemaining, path) = (0, null);
            return Arrive();
        }

        while (path.Count > 0 && (path.Current == unit.MapPosition || path.Current == synchroPos || unit.Field.IsWall(path.Current)))
        {
            if (!path.MoveNext())
                return Arrive();
        }
        if (path.Count == 0 || path.Current == attentionElem?.MapPosition)
            return Arrive();
        if (unit.Field.IsWalkable(path.Current))
            return ToPosition(path.Current);
        // A building was placed on the path.
        (policyTimeRemaining, path) = (0, null);
        return Arrive();
    }

    /// <summary>Ends a walk: the citizen waits for another one whom he is meeting, or looks at a person or building for a while.</summary>
    private VectorFixedPoint2 Arrive()
    {
        if (synchroPos != NO_CELL && GetCitizen(attentionElem) is { } other)
        {
            waitingCitizen = other;
            StareAt(other.unit, UNLIMITED_DURATION);
        }
        else if (attentionElem != null)
        {
            StareAt(attentionElem, STARE_DURATION);
            CancelAttention();
        }
        return unit.Position;
    }

    private VectorFixedPoint2 GetNextGotoBuildingPosition()
    {
        var building = attentionElem as MapElement ?? LookForVisitableBuilding();
        if (building != null)
        {
            attentionElem = building;
            if (!building.IsBeingMoved)
            {
                if (DoPathfindingMapElement(building, MAX_PATH_TO_VISIT, out var next))
                    return ToPosition(next);
                if (path != null && (homeElem == null || homeElem == building))
                {
                    GoIntoBuilding(building);
                    return unit.Position;
                }
            }
        }

        path = null;
        for (var i = 0; i < 3; i++)
        {
            SetRandomPolicy();
            if (policy != Policy.GotoBuilding)
                return GetTargetPosition();
        }
        return unit.Position;
    }

    private bool IsFarFrom(MapElement element) => (element.Position - unit.Position).SqrMagnitude.GetRaw() >= NEAR_SQR_DISTANCE;

    private MapElement? LookForVisitableBuilding()
    {
        if (homeElem != null)
            return !homeElem.IsBeingMoved && (IsConcentrated || IsFarFrom(homeElem)) ? homeElem : null;
        var reachable = unit.Field.ReachableMap;
        var region = reachable[unit.MapPosition];
        if (region == 0)
            return null;
        var visitable = new List<MapElement>();
        foreach (var building in unit.Field.GetAlivedMapElementsByType(typeof(Building)))
        {
            var entrance = building.GetNonFootPrintPositions().Find(cell => reachable[cell] != 0);
            if (reachable[entrance] == region && IsFarFrom(building) && !building.IsBeingMoved && !prevAttentionElem.Contains(building)
                && InterestedInBuilding(unit.Card.Type.Branch, building.MapType))
                visitable.Add(building);
        }
        return visitable.Count == 0 ? null : visitable[RandomUtils.RangeNonSync(0, visitable.Count)];
    }

    /// <summary>Finds the next cell on the path to the element. Returns false at the end of the path or if there is no suitable path.</summary>
    private bool DoPathfindingMapElement(MapElement mapElem, int maxDistance, out int next)
    {
        next = NO_CELL;
        if (mapElem.IsBeingMoved)
            return false;
        path ??= FindPathTo(mapElem);
        if (path is not { Count: > 0 })
            return false;
        if (path.Count > maxDistance)
        {
            (policyTimeRemaining, path) = (0, null);
            return false;
        }

        while (path.Current == unit.MapPosition || path.Current == synchroPos || !unit.Field.IsWalkable(path.Current))
        {
            if (!path.MoveNext())
                return false;
        }
        next = path.Current;
        return !mapElem.GetFootPrintPositions().Contains(next);
    }

    private ITwoWayEnumerator<int>? FindPathTo(MapElement mapElem)
    {
        var reachable = unit.Field.ReachableMap;
        var region = reachable[unit.MapPosition];
        if (region == 0)
            return null;
        int[] entrances = [.. mapElem.GetAroundFootPrintPositions().Keys.Where(cell => reachable[cell] == region)];
        if (entrances.Length == 0)
            return null;
        var newPath = FindPath(unit.MapPosition, entrances[unit.Field.Map.GetClosestIndex(unit.MapPosition, entrances)]);

        // The path ends at the first cell on the building's ground.
        var map = unit.Field.Map;
        var (left, top) = map.GetXY(mapElem.MapPosition);
        for (var i = 0; i < newPath.Count; i++)
        {
            var (x, y) = map.GetXY(newPath.Get(i));
            if (x < left || x >= left + mapElem.Width || y < top || y >= top + mapElem.Height)
                continue;
            newPath.Index = i;
            newPath.TrimToCurrent();
            newPath.Reset();
            break;
        }
        return newPath;
    }

    /// <summary>Returns the next position of a walk around the citizen's home, along the edge of its ground.</summary>
    private VectorFixedPoint2 GetNextRunCirclesPosition()
    {
        if (homeElem is not { IsBeingMoved: false } home)
        {
            policyTimeRemaining = 0;
            return unit.Position;
        }
        var map = unit.Field.Map;
        var (x, y) = map.GetXY(unit.MapPosition);
        var (homeX, homeY) = map.GetXY(home.MapPosition);
        if (GetNextCellOfRing(x - homeX, y - homeY, home.Width, home.Height) is { } next)
            return ToPosition(map.GetPosFromXY(homeX + next.x, homeY + next.y));
        SetPolicy(Policy.GotoBuilding);
        return unit.Position;
    }

    /// <summary>
    /// Returns the next cell of the walk around the home, relative to the home's position; null if the citizen is too far from the edge.
    /// </summary>
    private static VectorInt2? GetNextCellOfRing(int dx, int dy, int width, int height)
    {
        var (right, bottom) = (width - 1, height - 1);
        if (Math.Abs(dy) <= 1)
        {
            if (dx < -1 || dx > width)
                return null;
            return dx < right ? new(dx + 1 - Math.Abs(dy), 0) : new(right, dy + 1);
        }
        if (Math.Abs(dy - bottom) <= 1)
        {
            if (dx < -1 || dx > width)
                return null;
            return dx <= 0 ? new(0, dy - 1) : new(dx - 1 + Math.Abs(dy - bottom), bottom);
        }
        if (dy < -1 || dy > height)
            return null;
        if (Math.Abs(dx) <= 1)
            return new(0, dy - 1 + Math.Abs(dx));
        if (Math.Abs(dx - right) > 1)
            return null;
        return dy < bottom ? new(right, dy + 1 - Math.Abs(dx - right)) : new(dx - 1, bottom);
    }

    /// <summary>Collects the neighbouring cells that a citizen may enter, preferably without other people.</summary>
    private class Neighbours(Unit unit)
    {
        public const int DirectionCount = 8;

        private readonly List<(int Cell, int Direction)> cells = [];
        private bool skipsOccupied;

        public int Count => cells.Count;

        public (int Cell, int Direction) this[int index] => cells[index];

        public static int Wrap(int direction) => (direction % DirectionCount + DirectionCount) % DirectionCount;

        public void Clear()
        {
            cells.Clear();
            skipsOccupied = false;
        }

        public void TryAdd(int direction)
        {
            direction = Wrap(direction);
            var map = unit.Field.Map;
            var delta = Map.NeighborDeltas[direction];
            var (x, y) = map.GetXY(unit.MapPosition);
            var cell = map.GetPosFromXY(x + delta.dx, y + delta.dy);
            var isOpen = map.IsOnMap(x + delta.dx, y + delta.dy) && unit.Field.ReachableMap[cell] != 0;
            var isOccupied = isOpen && unit.Field.Units[unit.BattleSide].GetByPosition(cell).Count > 0;
            if (isOpen && !(isOccupied && skipsOccupied))
                cells.Add((cell, direction));
            if (isOccupied || skipsOccupied)
                return;
            // This cell isn't occupied, so it replaces the occupied ones found before. If it can't be entered, the last of them stays.
            skipsOccupied = true;
            if (cells.Count >= 2)
                cells.RemoveRange(0, cells.Count - 1);
        }
    }

    /// <summary>The path finder for all citizens of a field. Stored by map, because a field gets a new map when it is set up again.</summary>
    private class PathSearch(Map walkCostMap)
    {
        private static readonly System.Runtime.CompilerServices.ConditionalWeakTable<Map, PathSearch> searches = [];

        private readonly AStarPathFinder finder = new(walkCostMap, CostMode.NotBreakableWall);

        public static PathSearch Get(Field field) => searches.GetValue(field.WalkCostMap, static map => new PathSearch(map));

        public ITwoWayEnumerator<int> Find(int start, int goal)
        {
            finder.Clear(CostMode.NotBreakableWall);
            finder.Run(goal, start);
            return finder.PathEnumerator;
        }
    }
}
