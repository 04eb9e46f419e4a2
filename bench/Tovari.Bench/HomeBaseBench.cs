/*
 * Enlarges the home base of a new player with walls until it has 300 elements and measures its
 * frames twice. The first measurement follows the removal of all people, the second the creation
 * of 60 new ones. In between, Run checks that enough of them really walk, since standing people
 * would make the second result look too good. The checks and both measurements use the same
 * running game, so each step builds on the state left by the one before.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>Measures the frames of a large home base with 300 elements, first after removing its people and then with 60.</summary>
public sealed class HomeBaseBench : IBench
{
    private const int ElementCount = 300;
    private const int PeopleCount = 60;
    private const int FrameCount = 300;

    public void Run(TextWriter output)
    {
        using var game = new HeadlessGame();
        var (world, session) = (game.World, game.Logic);
        var field = session.Field!;
        // Tries places two cells apart, 36 in a row, until the field has enough elements; AddWall
        // skips occupied ones. The mask makes x even, as + binds more tightly than &. Cell 74 is
        // the second place of the second row: 74 % 72 = 2 and 74 / 72 * 2 = 2, each plus the
        // border.
        for (var cell = Field.BORDER_WIDTH; field.AliveMapElementCount < ElementCount; cell += 2)
            AddWall(field, field.Map.GetPosFromXY(cell % 72 + Field.BORDER_WIDTH & ~1, cell / 72 * 2 + Field.BORDER_WIDTH));
        game.Step(2);
        var people = field.Units[BattleSide.Defence];
        people.ForceDestroyAll();
        Measure(world, output, $"{field.AliveMapElementCount} elements");

        var builder = session.FieldObject!.GetComponent<UnitBuilder>()!;
        var cards = Player.Instance!.SelectedTeam.CardList;
        for (var i = 0; people.Count < PeopleCount; i++)
        {
            // Spreads the people over rows 20 to 69: i = 8 gives (18, 26), because 56 % 50 is 6.
            var place = new VectorFixedPoint2(FixedPoint.Create(10 + i), FixedPoint.Create(20 + i * 7 % 50));
            builder.CreateBuildModeUnit(place, cards[i % cards.Count], null, isHome: false);
        }
        var starts = people.All.ToDictionary(static unit => unit, GetPosition);
        game.Step(5);
        // Units that appeared after the positions were recorded have no start and don't count as
        // walkers.
        var walkers = people.All.Count(unit => starts.TryGetValue(unit, out var start) && GetPosition(unit) != start);
        if (walkers < PeopleCount / 2)
            throw new InvalidOperationException($"Only {walkers} of {people.Count} people walk, but at least {PeopleCount / 2} must");
        Measure(world, output, $"with {people.Count} people");
    }

    /// <summary>Returns the position of the unit's view, not of the unit itself, to check that the views are updated, too.</summary>
    private static Vector3 GetPosition(Unit unit) => ((UnitComponent)unit.Component!).Transform.Position;

    private static void Measure(World world, TextWriter output, string what)
    {
        // The timer returns only its fastest round, so average, worst frame and memory come from a
        // separate pass of 300 frames.
        var best = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        var before = GC.GetAllocatedBytesForCurrentThread();
        var (sum, worst) = (0.0, 0.0);
        for (var i = 0; i < FrameCount; i++)
        {
            var start = CpuClock.ThreadMilliseconds;
            world.Step();
            var time = CpuClock.ThreadMilliseconds - start;
            (sum, worst) = (sum + time, Math.Max(worst, time));
        }
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / FrameCount;
        output.WriteLine($"{what}, without a window: {best:0.00} ms per frame at best, {sum / FrameCount:0.00} ms on average, {worst:0.0} ms at worst; {bytes} bytes allocated per frame");
    }

    /// <summary>Adds a wall that is already finished, if its cells are free.</summary>
    private static void AddWall(Field field, int position)
    {
        var cell = field.Map.GetXY(position);
        // Doing nothing is enough for an occupied place, because the caller goes on until the
        // number of elements is reached.
        if (!field.CheckEmptySpace(2, 2, cell.t1, cell.t2) || field.CreateMapElement(position, MapType.Wall, 0, 1, initializeContext: true, nullIfNoSpace: true) is not { } wall)
            return;
        wall.ForceNormalState();
        wall.IsEndUpgrade = false;
    }
}
