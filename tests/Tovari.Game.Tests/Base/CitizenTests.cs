/*
 * Runs the build-mode simulation frame by frame and checks how citizens walk, chat and leave
 * buildings. The field only announces that a citizen enters a building, so the tests play the part
 * of the buildings: an observer stores the citizen in a list with his exit time, and
 * PlaceLeavingCitizens puts him back as a new unit. Buildings a test needs are added first, then
 * PrepareSimulation connects the scheduler and the observer, and only then are units placed and
 * updates run. What a citizen is doing is read from his policy letter after an update.
 */
namespace Tovari;

/// <summary>
/// PrepareSimulation replaces the static RaiserManager.Instance and reseeds the static random
/// generator. Tests in one xUnit collection do not run in parallel, so they cannot overwrite each
/// other's values.
/// </summary>
[Collection("Shared state")]
public sealed class CitizenTests : IDisposable
{
    private readonly SampleHome home = new();
    private readonly Scheduler scheduler = new();
    /// <summary>
    /// The citizens inside buildings. Time is the game time at which a citizen comes out, in frames. A resident lives in the building; other citizens
    /// only visit it.
    /// </summary>
    private readonly List<(int Time, MapElement Building, Card Card, bool IsResident)> citizensInBuildings = [];

    private Field Field => home.Player.Field;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Citizens_of_all_branches_do_not_get_stuck_while_buildings_are_moved()
    {
        MapElement barrack = home.AddBuilding<Barrack>(VKBuildingType.Barrack), laboratory = home.AddBuilding<EvolutionLaboratory>(VKBuildingType.EvolutionLaboratory);
        PrepareSimulation();
        foreach (var branch in Enum.GetValues<CardBranch>().Except([CardBranch.None]))
        {
            // Each branch gets a laboratory resident (i = 0), a barrack resident (i = 1) and a
            // barrack visitor (i = 2). Time 0 lets them out at the first PlaceLeavingCitizens
            // call, and the growing list count gives each card a different id.
            for (var i = 0; i < 3; i++)
                citizensInBuildings.Add((0, i == 0 ? laboratory : barrack, CreateCard(branch, citizensInBuildings.Count), i < 2));
        }
        var people = citizensInBuildings.Count;
        var (lastMovements, chats) = (new Dictionary<Unit, (VectorFixedPoint2 Position, int Frame)>(), 0);
        for (var frame = 0; frame < 4000; frame++)
        {
            // Moves a building at frames 99, 199 and so on up to 3999, 40 times in all.
            if (frame % 100 == 99)
                MoveRandomBuilding();
            PlaceLeavingCitizens();
            scheduler.LogicUpdate();
            foreach (var unit in Field.Units[BattleSide.Defence].All)
            {
                var policy = GetPolicyLetter(unit);
                chats += policy == "~" ? 1 : 0;
                // The record is renewed while a unit stands, chats, changes position or is new, so
                // its age is the time spent walking on the spot. A unit last recorded at frame 200
                // fails at frame 300.
                if (!unit.IsMove || policy == "~" || !lastMovements.TryGetValue(unit, out var last) || last.Position != unit.Position)
                    lastMovements[unit] = (unit.Position, frame);
                else
                    Assert.True(frame - last.Frame < 100, $"{unit.Card.Type.Branch} (policy {policy}) is walking but hasn't left {unit.Position} for 100 frames. Current frame: {frame}");
            }
        }
        // Nobody may be lost or doubled: a citizen is either on the field or in the list.
        Assert.Equal(people, Field.Units[BattleSide.Defence].Count + citizensInBuildings.Count);
        Assert.True(chats > 0);
    }

    [Fact]
    public void A_citizen_does_not_walk_into_others_if_a_cell_next_to_him_is_free()
    {
        PrepareSimulation();
        var map = Field.Map;
        var (x, y) = map.GetXY(Field.FindEmptySpace(3, 3, map.GetPosFromXY(70, 70), Field.CheckEmptySpace));
        var wanderers = 0;
        for (var i = 0; i < 30; i++)
        {
            var citizen = Place(CreateCard(CardBranch.Cavalry, i), map.GetPosFromXY(x + 1, y + 1));
            var neighbours = Array.ConvertAll(Map.NeighborDeltas, delta => map.GetPosFromXY(x + 1 + delta.dx, y + 1 + delta.dy));
            // Occupies all neighbouring cells but the last, which leaves one free cell to walk to.
            foreach (var cell in neighbours[..^1])
                Place(CreateCard(CardBranch.Cavalry, i), cell);
            scheduler.LogicUpdate();
            // A citizen may choose something other than a stroll, so only strollers are checked.
            // The count makes sure that at least one was.
            if (GetPolicyLetter(citizen) == "?")
            {
                wanderers++;
                Assert.Equal(map.GetFixedPointPositionFromMapPosition(neighbours[^1]), citizen.Destination);
            }
            Field.Units[BattleSide.Defence].ForceDestroyAll();
        }
        Assert.True(wanderers > 0);
    }

    [Fact]
    public void Citizens_look_around_as_soon_as_they_come_out_of_their_home()
    {
        var barrack = home.AddBuilding<Barrack>(VKBuildingType.Barrack);
        PrepareSimulation();
        for (var i = 0; i < 20; i++)
        {
            // Archers see far enough to notice a building from here.
            var citizen = Place(CreateCard(CardBranch.Archer, i), Field.FindEmptySpace(1, 1, barrack.MapPosition, Field.CheckReachability));
            ((BuildingModeAlgorithm)citizen.Algorithm).Citizen.MarkHome(barrack);
            // The home has to be marked before this update, because the letter is checked right
            // after it.
            scheduler.LogicUpdate();
            // "." stands for a citizen who stands still, for example to look at a building.
            Assert.Equal(".", GetPolicyLetter(citizen));
            Field.Units[BattleSide.Defence].ForceDestroyAll();
        }
    }

    [Fact]
    public void Citizens_meet_for_a_chat_close_to_where_they_have_seen_each_other()
    {
        PrepareSimulation();
        for (var i = 0; i < 24; i++)
            citizensInBuildings.Add((0, Field.Castle!, CreateCard(CardBranch.Bandit, i), false));
        var (policies, starts) = (new Dictionary<Unit, string>(), new Dictionary<Unit, VectorFixedPoint2>());
        var (chats, farthest) = (0, FixedPoint.ZERO);
        for (var frame = 0; frame < 20000; frame++)
        {
            PlaceLeavingCitizens();
            scheduler.LogicUpdate();
            foreach (var unit in Field.Units[BattleSide.Defence].All)
            {
                var (before, policy) = (policies.GetValueOrDefault(unit), GetPolicyLetter(unit));
                // Only changes of policy count. Without this skip, the second frame of waiting at
                // the meeting point would have "." as its previous letter and overwrite the start,
                // hiding the distance walked.
                if (policy == before)
                    continue;
                policies[unit] = policy;
                // Before a chat ("~"), a citizen stops ("."), walks to the meeting point ("!") and waits for his partner (".").
                if (policy == "!" || policy == "." && before != "!")
                    starts[unit] = unit.Position;
                else if (policy == "~")
                    (chats, farthest) = (chats + 1, MathUtils.Max(farthest, (unit.Position - starts[unit]).SqrMagnitude.Sqrt()));
            }
        }
        // Counts citizens who begin to chat, so one conversation can add 2.
        Assert.True(chats > 10);
        // Bandits notice others up to 5 cells away.
        Assert.InRange(farthest.ToInt(), 0, 8);
    }

    /// <summary>Returns what the citizen is doing: for example "?" for a stroll and "~" for a chat.</summary>
    private static string GetPolicyLetter(Unit unit) => ((BuildingModeAlgorithm)unit.Algorithm).Citizen.GetPolicyLetter();

    /// <summary>
    /// Cards of different branches share the same speed, range and health, so they differ only in
    /// branch and ids.
    /// </summary>
    private static Card CreateCard(CardBranch branch, int id)
    {
        var type = SampleTable.Create(builder => CardType.CreateCardType(
            builder, id: 900 + (int)branch, branch: branch, maxRange: 1, velocity: 16, initialHp: 100, maxHp: 100, maxLv: 1));
        return new Card(1, type, 0, 0, [], id + 1);
    }

    private void PrepareSimulation()
    {
        Field.PrepareBuildMode(scheduler);
        RaiserManager.Instance = new RaiserManager(scheduler);
        // A fixed seed starts each test from the same random sequence.
        RandomUtils.RandomNonSync.SetSeed(11);
        // The observer receives a delay, while the list holds absolute times: a delay of 30 at
        // game time 500 is stored as 530.
        Field.BuildModeEnqueueUnitObservers += (building, card, time, isResident) => citizensInBuildings.Add((scheduler.GameTime + time, building, card, isResident));
    }

    private Unit Place(Card card, int cell)
    {
        var unit = new Unit(Field, card, BattleSide.Defence, Field.Map.GetFixedPointPositionFromMapPosition(cell), false, true);
        Field.PutUnit(unit, true);
        return unit;
    }

    private void PlaceLeavingCitizens()
    {
        // FindAll returns a separate list, so entries can be removed from the original inside the
        // loop.
        foreach (var entry in citizensInBuildings.FindAll(entry => entry.Time <= scheduler.GameTime))
        {
            citizensInBuildings.Remove(entry);
            // The building's position is read on leaving, so a citizen comes out at its current
            // place even if it was moved while he was inside.
            var unit = Place(entry.Card, Field.FindEmptySpace(1, 1, entry.Building.MapPosition, Field.CheckReachability));
            if (entry.IsResident)
                ((BuildingModeAlgorithm)unit.Algorithm).Citizen.MarkHome(entry.Building);
        }
    }

    private void MoveRandomBuilding()
    {
        var building = RandomUtils.GetFromEnumerableNonSync(Field.MapElements.Where(static element => element is Building && element.CanMove()));
        var start = Field.Map.GetPosFromXY(RandomUtils.RangeNonSync(8, 70), RandomUtils.RangeNonSync(8, 70));
        var place = Field.FindEmptySpace(building.Width, building.Height, start, Field.CheckEmptySpace);
        // The reachable map is updated before the command runs, while building.MapPosition still
        // gives the old cell.
        Field.ReachableMap.UpdateMoveForBuildMode([building], [building.MapPosition], [place]);
        home.Execute(new MoveCommand { BuildingId = [building.GetId()], OldPosition = [building.MapPosition], NewPosition = [place] });
    }
}
