/*
 * Builds a fixed base on a grid of 84 × 84 cells and measures several ways to find paths on it.
 * GridPathFinder calculates the cost from every cell to the nearest goal; a plain search with a
 * priority queue does the same and serves both as a check of the costs and as the unit of
 * comparison. Further measurements cover the update after a wall falls, a single A* path and the
 * query of the next step. They share the map, and the update measurement leaves the last wall
 * destroyed, so the order in Run affects what the later ones see.
 */
using System.Diagnostics;

namespace Tovari.Bench;

/// <summary>
/// Measures path finding on a base of 60 buildings and walls. Compared with a simple search that uses the priority
/// queue of .NET.
/// </summary>
public class FlowFieldBench : IBench
{
    private const int SIZE = 84;
    private const int QUERY_COUNT = 100_000;

    /// <summary>
    /// A cell is also addressed by one number, x + y * SIZE: cell 170 is x = 2, y = 2.
    /// </summary>
    private readonly Map map = new(SIZE, SIZE);
    private readonly List<int> goals = [];

    /// <summary>Upper left cell of the wall that was placed last. One of the measurements destroys this wall.</summary>
    private int lastWallPosition;

    public void Run(TextWriter output)
    {
        BuildBase();
        var finder = new GridPathFinder(map, goals, map.GetData());
        var costs = new int[SIZE * SIZE];
        // Comparing the costs before any timing ensures that both sides solve the same task.
        SearchWithPriorityQueue(costs);
        if (!costs.SequenceEqual(finder.CostMap.Select(cost => (int)cost)))
            throw new InvalidOperationException("The plain search and the flow field calculate different costs");

        var plain = BenchTimer.MeasureBestMilliseconds(() => SearchWithPriorityQueue(costs));
        var full = BenchTimer.MeasureBestMilliseconds(() => CalculateFully(finder));
        output.WriteLine($"plain search                 {plain:F3} ms");
        output.WriteLine($"full flow field              {full:F3} ms, {full / plain:F3} times as long as the plain search");
        output.WriteLine($"update for a destroyed wall  {MeasureUpdateForDestroyedWall(finder):F4} ms");

        var walker = new AStarPathFinder(map, CostMode.BreakableWall);
        var single = BenchTimer.MeasureBestMilliseconds(() =>
        {
            walker.Clear(CostMode.BreakableWall);
            walker.Run(goals[^1], 0);
        });
        output.WriteLine($"one path with A*             {single:F3} ms, {single / plain:F3} times as long as the plain search");
        MeasureNextStepQueries(finder, output);
    }

    /// <summary>
    /// Places 30 buildings of 4 × 4 blocked cells, and walls at random positions in the rows below them. The free cell at the corner of every fifth
    /// building is a goal.
    /// </summary>
    private void BuildBase()
    {
        // The fixed seed gives the same walls in every run, which keeps results comparable.
        var random = new Random(84);
        map.Clear(WalkCost.FREE);
        for (var building = 0; building < 30; building++)
        {
            // Six buildings per row, in five rows. Building 7 has its corner at (20, 22) and
            // blocks x from 21 to 24 and y from 23 to 26, so the corner itself stays free.
            var (left, top) = (8 + building % 6 * 12, 8 + building / 6 * 14);
            for (var cell = 0; cell < 16; cell++)
                map[new VectorInt2(left + 1 + cell % 4, top + 1 + cell / 4)] = WalkCost.BLOCKED;
            if (building % 5 == 0)
                goals.Add(map.GetPosFromXY(left, top));
        }
        for (var wall = 0; wall < 30; wall++)
        {
            // Walls lie in rows 16, 30, 44, 58 and 72, between the buildings. The same place can
            // be drawn twice; the second wall then just overwrites the first.
            lastWallPosition = map.GetPosFromXY(6 + 2 * random.Next(36), 16 + wall % 5 * 14);
            // The offsets cover 2 × 2 cells, because adding SIZE leads to the cell below.
            foreach (var offset in new[] { 0, 1, SIZE, SIZE + 1 })
                map[lastWallPosition + offset] = WalkCost.WALL;
        }
    }

    private void CalculateFully(GridPathFinder finder)
    {
        finder.DoFullRecalc(map, finder.Goals, map.GetData());
        // Reading this property finishes the calculation.
        _ = finder.CostMap;
    }

    private double MeasureUpdateForDestroyedWall(GridPathFinder finder)
    {
        int[] cells = [lastWallPosition, lastWallPosition + 1, lastWallPosition + SIZE, lastWallPosition + SIZE + 1];
        var best = double.MaxValue;
        for (var round = 0; round < 400; round++)
        {
            foreach (var cell in cells)
                map[cell] = WalkCost.WALL;
            // Restores the costs with the wall in place. Without this, every round after the first
            // would update a field that already knows the gap.
            CalculateFully(finder);
            foreach (var cell in cells)
                map[cell] = WalkCost.FREE;

            var start = Stopwatch.GetTimestamp();
            if (finder.EnqueueCalculate(cells))
                finder.CalculateCost();
            // Must stay inside the measured time, because the calculation may not be finished
            // before this property is read.
            _ = finder.CostMap;
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return best;
    }

    private static void MeasureNextStepQueries(GridPathFinder finder, TextWriter output)
    {
        var queryAll = () =>
        {
            for (var query = 0; query < QUERY_COUNT; query++)
                finder.GetPath(query % (SIZE * SIZE));
        };
        var time = BenchTimer.MeasureBestMilliseconds(queryAll);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        queryAll();
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        // Converts milliseconds per round to nanoseconds per query: 1 ms for 100,000 queries is 10
        // ns.
        output.WriteLine($"query of a unit's next step  {time * 1e6 / QUERY_COUNT:F0} ns, {allocated} bytes allocated in {QUERY_COUNT} queries");
    }

    /// <summary>Fills the array with the cost of the cheapest path from each cell to a goal; 0 if there is none.</summary>
    private void SearchWithPriorityQueue(int[] costs)
    {
        Array.Clear(costs);
        var queue = new System.Collections.Generic.PriorityQueue<int, int>();
        foreach (var goal in goals)
        {
            // A path includes the cost of the goal's own cell. Cell costs must be positive,
            // because 0 marks a cell that hasn't been reached.
            costs[goal] = map[goal];
            queue.Enqueue(goal, map[goal]);
        }
        while (queue.TryDequeue(out var pos, out var cost))
        {
            // The queue can't lower the priority of an entry, so a cell with a cheaper path is
            // queued again. This skips its outdated, more expensive entries.
            if (costs[pos] < cost)
                continue;
            var (x, y) = (pos % SIZE, pos / SIZE);
            // Visits all eight neighbours, clipped at the edge of the map; a diagonal step costs
            // as much as a straight one. The cell itself is visited too, but rejected below,
            // because its cost can't improve.
            for (var nextY = Math.Max(y - 1, 0); nextY <= Math.Min(y + 1, SIZE - 1); nextY++)
            {
                for (var nextX = Math.Max(x - 1, 0); nextX <= Math.Min(x + 1, SIZE - 1); nextX++)
                {
                    var next = nextX + nextY * SIZE;
                    var nextCost = cost + map.At(next);
                    if (map.At(next) == WalkCost.BLOCKED || costs[next] != 0 && costs[next] <= nextCost)
                        continue;
                    costs[next] = nextCost;
                    queue.Enqueue(next, nextCost);
                }
            }
        }
    }
}
