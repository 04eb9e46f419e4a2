/*
 * Compares the path finder with a simple A* search on random maps, cell by cell, and checks the
 * cost of that reference path with a Dijkstra search. Both searches take their moves from
 * GetNeighbours and their costs from GetStepCost, so a changed movement rule has to be changed
 * there. Since several paths can be equally cheap, the reference must also break ties as the
 * finder does. Cells are numbered row by row, and fixed seeds make failures repeatable.
 */
namespace Tovari;

public class AStarPathFinderTests
{
    private const int SIZE = 24;

    /// <summary>
    /// The order matters: neighbours are added to the open list in this order, which decides
    /// between equal scores and thus which of several cheapest paths is found.
    /// </summary>
    private static readonly (int X, int Y)[] neighbourOffsets = [(-1, -1), (0, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (0, 1), (1, 1)];

    [Theory]
    [InlineData(CostMode.WalkThroughWall)]
    [InlineData(CostMode.BreakableWall)]
    [InlineData(CostMode.NotBreakableWall)]
    public void Paths_match_a_reference_search_and_have_the_lowest_cost(CostMode mode)
    {
        var found = 0;
        for (var seed = 0; seed < 60; seed++)
        {
            var random = new Random(seed);
            var map = CreateMap(random);
            var finder = new AStarPathFinder(map, CostMode.WalkThroughWall);
            for (var search = 0; search < 3; search++)
            {
                var (start, goal) = (random.Next(SIZE * SIZE), random.Next(SIZE * SIZE));
                // Clear sets the mode for the next run, replacing the one from the constructor,
                // and lets one finder serve several searches.
                finder.Clear(mode);
                // The goal comes before the start.
                finder.Run(goal, start);

                var expected = FindReferencePath(map, mode, start, goal);
                Assert.Equal(expected, finder.Path);
                found += expected == null ? 0 : 1;
                if (expected != null)
                    Assert.Equal(GetLowestCost(map, mode, start, goal), expected.Zip(expected.Skip(1)).Sum(step => GetStepCost(map, mode, step.First, step.Second)));
            }
        }
        // Of the 180 searches, at least 40 must find a path and at least one must find none, so
        // that both outcomes are tested.
        Assert.InRange(found, 40, 179);
    }

    [Fact]
    public void The_path_enumerator_begins_at_the_start_cell()
    {
        var map = new Map(3, 1);
        map.Clear(WalkCost.FREE);
        var finder = new AStarPathFinder(map, CostMode.NotBreakableWall);
        finder.Run(2, 0);
        Assert.Equal((0, 0, 3), (finder.PathEnumerator.Current, finder.PathEnumerator.Index, finder.PathEnumerator.Count));

        finder.Clear(CostMode.NotBreakableWall);
        // Start and goal are the same cell, which gives a path of one cell.
        finder.Run(1, 1);
        Assert.Equal([1], finder.Path);

        // In a map of one row, blocking the middle cell leaves no way around it.
        map.Put(1, WalkCost.BLOCKED);
        finder.Clear(CostMode.NotBreakableWall);
        finder.Run(2, 0);
        Assert.Same(TwoWayListEnumerator<int>.Empty, finder.PathEnumerator);
    }

    private static Map CreateMap(Random random)
    {
        var map = new Map(SIZE, SIZE);
        // About 60% of the cells are free, 10% jumpable, 10% walls and 20% blocked.
        for (var pos = 0; pos < SIZE * SIZE; pos++)
            map.Put(pos, random.Next(10) switch { < 6 => WalkCost.FREE, 6 => WalkCost.JUMPABLE, 7 => WalkCost.WALL, _ => WalkCost.BLOCKED });
        return map;
    }

    /// <summary>
    /// Returns the cost of a step: 5 if it is straight, 7 if it is diagonal, and more if a wall must be broken; −1 if it isn't allowed. The numbers
    /// in the map are those of <see cref="WalkCost"/>.
    /// </summary>
    private static int GetStepCost(Map map, CostMode mode, int from, int to)
    {
        var step = map.GetSqrDistance(from, to) == 1 ? 5 : 7;
        // The order of the arms matters. A 0 is refused in every mode, and WalkThroughWall ignores
        // the other values. Otherwise a 2 can't be entered from a cell above 2. Breaking a wall of
        // value 3 diagonally costs 7 + 5 · 3 = 22.
        return (mode, map[to]) switch
        {
            (_, 0) => -1,
            (CostMode.WalkThroughWall, _) => step,
            (_, 2) when map[from] > 2 => -1,
            (_, 1 or 2) => step,
            (CostMode.NotBreakableWall, _) => -1,
            var (_, wall) => step + 5 * wall,
        };
    }

    private static IEnumerable<int> GetNeighbours(Map map, int pos)
    {
        var cell = map.GetXY(pos);
        // The check needs coordinates: from cell 23, the end of the first row, adding 1 would give
        // cell 24 in the next row. Works only for maps that are SIZE cells wide.
        return neighbourOffsets.Where(n => map.IsOnMap(cell.t1 + n.X, cell.t2 + n.Y)).Select(n => pos + n.X + n.Y * SIZE);
    }

    private static int GetLowestCost(Map map, CostMode mode, int start, int goal)
    {
        var costs = new Dictionary<int, int>();
        var queue = new System.Collections.Generic.PriorityQueue<int, int>([(start, 0)]);
        while (queue.TryDequeue(out var pos, out var cost))
        {
            // A cell can be queued several times; the first time it is taken out has the lowest
            // cost, and later ones are ignored.
            if (!costs.TryAdd(pos, cost))
                continue;
            foreach (var next in GetNeighbours(map, pos).Where(next => GetStepCost(map, mode, pos, next) >= 0))
                queue.Enqueue(next, cost + GetStepCost(map, mode, pos, next));
        }
        // Throws if the goal can't be reached, so call this only when a path exists.
        return costs[goal];
    }

    /// <summary>
    /// A* with a plain list. Of the cells with the lowest score, it visits the one that was added last. A cell that gets cheaper moves to the end.
    /// </summary>
    private static List<int>? FindReferencePath(Map map, CostMode mode, int start, int goal)
    {
        int Estimate(int pos)
        {
            var (a, b) = (map.GetXY(pos), map.GetXY(goal));
            var (dx, dy) = (Math.Abs(a.t1 - b.t1), Math.Abs(a.t2 - b.t2));
            // The shorter distance is walked diagonally and the rest straight: for 3 and 1, 7 + 2
            // · 5 = 17 = 5 · 3 + 2 · 1. This never exceeds the real cost, so the first path to
            // reach the goal is a cheapest one.
            return dx > dy ? 5 * dx + 2 * dy : 5 * dy + 2 * dx;
        }

        var open = new List<(int Pos, int Score)> { (start, Estimate(start)) };
        var closed = new HashSet<int>();
        var parents = new Dictionary<int, int>();
        while (open.Count > 0)
        {
            var (pos, score) = open.Last(entry => entry.Score == open.Min(other => other.Score));
            open.Remove((pos, score));
            closed.Add(pos);
            if (pos == goal)
                break;
            foreach (var next in GetNeighbours(map, pos))
            {
                var step = GetStepCost(map, mode, pos, next);
                if (step < 0 || closed.Contains(next))
                    continue;
                // The score minus the estimate is the cost from the start to this cell.
                var nextScore = score - Estimate(pos) + step + Estimate(next);
                var queued = open.FindIndex(entry => entry.Pos == next);
                // At an equal score, the queued entry keeps its place and its parent.
                if (queued >= 0 && open[queued].Score <= nextScore)
                    continue;
                if (queued >= 0)
                    open.RemoveAt(queued);
                open.Add((next, nextScore));
                parents[next] = pos;
            }
        }
        if (!closed.Contains(goal))
            return null;
        var path = new List<int> { goal };
        // The start has no parent, so the loop must end there.
        while (path[^1] != start)
            path.Add(parents[path[^1]]);
        path.Reverse();
        return path;
    }
}
