/*
 * Compares the path finder's costs and next steps with slow, simple reference searches on small
 * random maps. A cost counts the cells of a path including both ends, weighted by their values,
 * and 0 means that no goal can be reached. The finder spreads costs from the goals, and GetPath
 * then picks a neighbour with the lowest cost. Further tests change cells or goals after
 * construction and expect the same costs as a fresh search. Random maps use fixed seeds, so a
 * failure can be repeated.
 */
namespace Tovari;

public class GridPathFinderTests
{
    /// <summary>
    /// Starts at the top left, with y growing downwards. The order matters: GetReferenceStep
    /// indexes its list of equally good cells by a hash, so another order would select other cells.
    /// </summary>
    private static readonly (int X, int Y)[] clockwiseOffsets = [(-1, -1), (0, -1), (1, -1), (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0)];

    [Fact]
    public void Costs_and_next_steps_match_a_reference_search()
    {
        for (var seed = 0; seed < 25; seed++)
        {
            var random = new Random(seed);
            var map = CreateMap(random, 40, 30);
            // Goals may repeat or lie on blocked cells. The reference gives a blocked goal no
            // cost, yet a unit standing on it still stays there.
            int[] goals = [.. Enumerable.Range(0, random.Next(1, 8)).Select(_ => random.Next(1200))];
            var units = new Units();
            for (var i = 0; i < 200; i++)
                units.GetByPosition(random.Next(1200)).AddLast(BlankUnit.Create());
            var finder = new GridPathFinder(map, goals, map.GetData());

            var costs = GetReferenceCosts(map, goals);
            Assert.Equal(costs, finder.CostMap.Select(cost => (int)cost));
            for (var pos = 0; pos < 1200; pos++)
            {
                // Without units, only cost, direction and hash decide. The next check adds the
                // preference for cells without units.
                Assert.Equal(GetReferenceStep(map, costs, goals, pos, null), finder.GetPath(pos));
                Assert.Equal(GetReferenceStep(map, costs, goals, pos, units), finder.GetPath(pos, units));
            }
        }
    }

    [Fact]
    public void Path_costs_are_correct_even_for_the_longest_path()
    {
        // A single winding corridor through the whole field: more than 3000 steps.
        var map = new Map(84, 84);
        map.Clear(WalkCost.FREE);
        for (var row = 1; row < 84; row += 2)
        {
            // Odd rows are walls with a single gap, at column 83 in row 1, column 0 in row 3 and
            // so on in turn. The path therefore has to run through 41 whole rows before it reaches
            // row 82.
            for (var x = 0; x < 84; x++)
                map.Put(map.GetPosFromXY(x, row), x == (row / 2 % 2 == 0 ? 83 : 0) ? WalkCost.FREE : WalkCost.BLOCKED);
        }
        var finder = new GridPathFinder(map, [0], map.GetData());
        var farCell = map.GetPosFromXY(83, 82);

        Assert.Equal(GetReferenceCosts(map, [0]), finder.CostMap.Select(cost => (int)cost));
        Assert.True(finder.GetCost(farCell) > 3000);
        // GetDestination gives the end of the path, here the goal in cell 0, whereas GetPath gives
        // only the next cell.
        Assert.Equal(0, finder.GetDestination(farCell, null));
    }

    [Fact]
    public void A_path_whose_cost_would_overflow_is_treated_as_unreachable()
    {
        var map = new Map(10, 1);
        map.Clear(10000);
        var finder = new GridPathFinder(map, [0], map.GetData());
        // The goal's own value counts, so the costs start at 10000. The fourth cell would need
        // 40000, more than the 32767 that a short can hold, and it and all cells behind it keep
        // the cost 0.
        Assert.Equal([10000, 20000, 30000, 0, 0, 0, 0, 0, 0, 0], finder.CostMap.Select(cost => (int)cost));
        Assert.Equal(-1, finder.GetPath(9));
    }

    [Fact]
    public void Updating_freed_cells_gives_the_same_costs_as_a_full_calculation()
    {
        for (var seed = 0; seed < 25; seed++)
        {
            var random = new Random(seed);
            var map = CreateMap(random, 40, 30);
            foreach (var pos in map.Find(WalkCost.JUMPABLE))
                map.Put(pos, WalkCost.FREE);
            var finder = new GridPathFinder(map, [5, 600], map.GetData());
            var version = finder.Version;

            // Rows 2 to 27 and columns 2 to 37 keep the centre away from the border, so that all
            // eight neighbours exist and nine cells are freed.
            var centre = random.Next(2, 28) * 40 + random.Next(2, 38);
            int[] freed = [centre, .. map.GetNeighborPos(centre, 1)];
            foreach (var pos in freed)
                map.Put(pos, WalkCost.FREE);
            // The finder gets only positions and takes the new values from the map it was built
            // with, so the map must be changed first. The result of EnqueueCalculate tells whether
            // there is anything to calculate.
            if (finder.EnqueueCalculate(freed))
                finder.CalculateCost();

            Assert.InRange(finder.Version, version, version + 1);
            Assert.Equal(GetReferenceCosts(map, [5, 600]), finder.CostMap.Select(cost => (int)cost));
        }
    }

    [Fact]
    public void Costs_no_longer_lead_to_a_removed_goal()
    {
        var map = CreateMap(new Random(2), 40, 30);
        var finder = new GridPathFinder(map, [100, 101, 700], map.GetData());
        // Cell 102 is not a goal, and naming it must not disturb the remaining ones.
        finder.RemoveGrid([101, 102]);
        Assert.Equal(GetReferenceCosts(map, [100, 700]), finder.CostMap.Select(cost => (int)cost));
    }

    [Fact]
    public void A_path_finder_can_extend_the_costs_of_one_with_fewer_goals()
    {
        var map = CreateMap(new Random(8), 40, 30);
        var parent = new GridPathFinder(map, [100, 700], map.GetData());
        // The new goals include those of the parent, whose costs therefore stay valid as upper
        // limits and can only fall.
        var child = new GridPathFinder(parent, [100, 700, 1100]);
        Assert.Equal(GetReferenceCosts(map, [100, 700, 1100]), child.CostMap.Select(cost => (int)cost));
        Assert.Equal(1, child.Version);
    }

    [Fact]
    public void Cells_queued_before_a_full_calculation_spread_only_if_it_reaches_them()
    {
        var field = new PathField();
        var grid = field.WalkCostMap.GetData();
        var finder = new GridPathFinder(field.Map, [4000], grid);
        var house = field.Place(new PathField.House(), 10, 10);
        var goal = house.MapPosition - 1;
        finder.AddGoalsAndEnqueueCalculation(house);
        finder.DoFullRecalc(field.Map, [goal], grid);

        // One stack of cells per cost. The stack for cost 1 starts with the house's free cells, which have no cost yet, and the goal on top.
        var costs = new int[grid.Length];
        var queue = Enumerable.Range(0, 200).Select(_ => new Stack<int>()).ToArray();
        house.GetPositions().FindAll(pos => grid[pos] == WalkCost.FREE).ForEach(queue[1].Push);
        queue[1].Push(goal);
        costs[goal] = 1;
        for (var cost = 1; cost < queue.Length; cost++)
        {
            while (queue[cost].TryPop(out var pos))
            {
                // Skips cells that have no cost yet (0) and cells reached more cheaply. The goal
                // must be popped first: it gives the adjoining house cells a cost, and only then
                // do these pass the check and spread on.
                if (costs[pos] < cost)
                    continue;
                foreach (var next in field.Map.GetNeighborPos(pos, 1).Where(next => grid[next] != 0 && (costs[next] == 0 || costs[next] > cost + 1)))
                {
                    costs[next] = cost + 1;
                    queue[cost + 1].Push(next);
                }
            }
        }
        Assert.Equal(costs, finder.CostMap.Select(cost => (int)cost));
        // The cell is three steps from the goal and would normally cost 4. The house's cells were
        // queued with cost 1, so once reached they pass on 2, whatever cost they have themselves.
        Assert.Equal(2, finder.GetCost(goal + 3));
    }

    [Fact]
    public void Without_a_goal_there_is_no_step()
    {
        var map = new Map(5, 5);
        map.Clear(WalkCost.FREE);
        var finder = new GridPathFinder(map, [], map.GetData());
        Assert.False(finder.HasGoal);
        Assert.Equal((-1, -1, 0), (finder.GetPath(7), finder.GetDestination(7, null), finder.GetCost(7)));
    }

    [Fact]
    public void Querying_the_next_step_allocates_no_memory()
    {
        var map = CreateMap(new Random(1), 40, 30);
        var finder = new GridPathFinder(map, [100, 700], map.GetData());
        var units = new Units();
        // Visits each cell's unit list and asks for one destination beforehand, so that anything
        // allocated on first use is not measured.
        for (var pos = 0; pos < 1200; pos++)
            units.GetByPosition(pos);
        finder.GetDestination(20, units);

        Assert.Equal(0, Allocations.MeasureBytes(() =>
        {
            for (var pos = 0; pos < 1200; pos++)
                finder.GetDestination(pos, units);
        }));
    }

    private static Map CreateMap(Random random, int width, int height)
    {
        var map = new Map(width, height);
        // Of ten equally likely numbers, six give free cells, one a wall to jump over, one a wall
        // to break and two blocked cells.
        for (var pos = 0; pos < width * height; pos++)
            map.Put(pos, random.Next(10) switch { < 6 => WalkCost.FREE, 6 => WalkCost.JUMPABLE, 7 => WalkCost.WALL, _ => WalkCost.BLOCKED });
        return map;
    }

    /// <summary>Returns the cost of the cheapest path from each cell to a goal; 0 if there is none.</summary>
    private static int[] GetReferenceCosts(Map map, int[] goals)
    {
        var costs = new int[map.Width * map.Height];
        var queue = new System.Collections.Generic.PriorityQueue<int, int>(goals.Where(goal => map[goal] != 0).Select(goal => (goal, (int)map[goal])));
        while (queue.TryDequeue(out var pos, out var cost))
        {
            // The queue hands out the cheapest entry first, so the first cost of a cell is final.
            // Later entries and repeated goals are dropped here.
            if (costs[pos] != 0)
                continue;
            costs[pos] = cost;
            foreach (var next in map.GetNeighborPos(pos, 1))
            {
                // The search runs backwards: units step from next to pos. Walls that they can jump over have the value 2, but count as 1 here. From
                // such a wall, units can't step onto one that must be broken.
                if (map[next] == 2 ? map[pos] <= 2 : map[next] != 0)
                    queue.Enqueue(next, cost + (map[next] == 2 ? 1 : map[next]));
            }
        }
        return costs;
    }

    /// <summary>Among the cheapest neighbours, prefers a cell without units, then a straight step, then selects by a hash.</summary>
    private static int GetReferenceStep(Map map, int[] costs, int[] goals, int pos, Units? units)
    {
        if (goals.Contains(pos))
            return pos;
        var cell = map.GetXY(pos);
        // IsOnMap must be checked by column and row, since pos - 1 in column 0 would be the last
        // cell of the row above. Group keys are compared item by item and false sorts before true,
        // so cost comes first, then cells without units, then straight steps. Without units, the
        // second item is false for all cells. If no neighbour is left, MinBy returns null.
        var best = clockwiseOffsets
            .Where(step => map.IsOnMap(cell.t1 + step.X, cell.t2 + step.Y))
            .Select(step => (Pos: pos + step.X + step.Y * map.Width, Skew: step.X * step.Y != 0))
            .Where(next => costs[next.Pos] > 0 && (map[pos] != 2 || map[next.Pos] <= 2))
            .GroupBy(next => (costs[next.Pos], units?.GetByPosition(next.Pos).Count > 0, next.Skew), next => next.Pos)
            .MinBy(group => group.Key)?.ToList();
        if (best == null)
            return -1;
        var sum = best.Sum();
        // On these maps the numbers are too small to overflow, so the index is never negative.
        // With two candidates only the parity of their sum counts: from cell 41, cells 1 and 81
        // have the even sum 82, which selects the first one, cell 1.
        return best[((pos + pos * pos + sum * sum) ^ 1693030778) % best.Count];
    }
}
