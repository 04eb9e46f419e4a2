/*
 * Tests the castle that holds reinforcements: which of them can fight, when it is full, what an
 * upgrade keeps, and how requests and notifications change it. The constructor puts three units of
 * card 1 and four of card 2 into the castle of a sample player, so each test starts with seven
 * units. Tests that need other contents call ClearUnits first. Some tests replace static master
 * tables, so the class belongs to the "Masters" collection.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class ReinforcementCastleTests
{
    private readonly Player player = SampleBuildings.CreatePlayer();
    private readonly ReinforcementCastle castle;

    public ReinforcementCastleTests()
    {
        castle = player.Field.GetAnyMapElement<ReinforcementCastle>()!;
        castle.AddUnit(CreateCard(1), 3);
        castle.AddUnit(CreateCard(2), 4);
    }

    // Only five units of the sample castle can take part in a battle.
    [Fact]
    public void Reinforcements_beyond_the_limit_of_a_battle_are_listed_separately()
    {
        Assert.Equal([(1L, 3), (2L, 2)], castle.GetAvailableContents().Select(entry => (entry.Card.Id, entry.Count)));
        var (cards, counts) = castle.GetContentsForCardList(out var notAvailableIndex);
        // Card 2 is split into two units that fight and two that don't, which makes three entries.
        // Their ids equal their positions in the list, and notAvailableIndex is the position of
        // the first entry that can't fight.
        Assert.Equal([3, 2, 2], counts);
        Assert.Equal([0L, 1L, 2L], cards.Select(card => card.Id));
        Assert.Equal(2, notAvailableIndex);

        castle.ClearUnits();
        castle.AddUnit(CreateCard(1), 5);
        castle.AddUnit(CreateCard(2), 4);
        // Card 1 alone reaches the limit of five, so no card is split and the whole second entry
        // is unavailable.
        Assert.Equal([5, 4], castle.GetContentsForCardList(out notAvailableIndex).Counts);
        Assert.Equal(1, notAvailableIndex);
    }

    [Fact]
    public void Castle_info_of_an_opponent_contains_no_strength_from_a_general()
    {
        castle.ClearUnits();
        castle.AddUnit(new Card(7, SampleBattle.CreateCard(301, mana: 10), 0, 0, [], 9), 7);
        player.OptimizeBattleTarget();
        // The percentage is -1 although the castle contains seven units.
        Assert.Equal((7, -1), (castle.BuildingInfo.unitCount, castle.BuildingInfo.parameterPercentage));
    }

    [Fact]
    public void Cards_received_from_a_friend_are_not_locked()
    {
        var sent = new Card(8, SampleBattle.CreateCard(301), 0, 0, [], 9);
        // Locks the card before it is serialized; otherwise the test would pass even if the lock
        // were taken over.
        sent.ChangeLock();
        Master<CardType>.ForceClearAll();
        // The card is read back with a type id, which has to be found in the table.
        Master<CardType>.Add(301, sent.Type);
        Assert.False(CommandUtils.GetCardFromData(player, Table.GetRootAsCardType<CardData>(new ByteBuffer(sent.SerializeRoot().AsSpan().ToArray())))!.IsLock);
    }

    [Fact]
    public void Reinforcements_move_to_the_upgraded_castle()
    {
        castle.LastRequestDate = new DateTime(2030, 1, 1);
        castle.StartUpgrade();
        castle.InstantlyComplete(true);
        // Completing the upgrade returns a new castle object. The units must leave the old one, or
        // they would exist twice.
        var upgraded = (ReinforcementCastle)castle.CompleteUpgrade(player);
        Assert.Equal((7, 0), (upgraded.TotalUnitCount, castle.TotalUnitCount));
        Assert.Equal(new DateTime(2030, 1, 1), upgraded.LastRequestDate);
    }

    [Fact]
    public void A_castle_with_hardly_any_free_capacity_counts_as_full()
    {
        var soldier = new Card(7, SampleBattle.CreateCard(301, mana: 10), 0, 0, [], 9);
        castle.ClearUnits();
        castle.AddUnit(soldier, 8);
        // Eight soldiers at 10 mana each use 80 of 100. The ninth raises this to 90, which already
        // counts as full although 10 are free.
        Assert.Equal((100, 80, false), (castle.MaxCapacity, castle.TotalCost, castle.IsFull));
        castle.AddUnit(soldier, 1);
        Assert.True(castle.IsFull);
    }

    /// <summary>Notifications can arrive out of order. During a battle, those about new units are ignored.</summary>
    [Fact]
    public void Outdated_reinforcement_notifications_are_ignored()
    {
        var time = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        Assert.True(player.ChangeReinforcementsState([CreateCard(3)], [2], acceptsNewUnits: true, time));
        Assert.False(player.ChangeReinforcementsState([CreateCard(4)], [9], acceptsNewUnits: true, time.AddSeconds(-1)));
        // A new unit must be later than the last state; the same time is not enough.
        Assert.False(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time));
        Assert.True(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time.AddSeconds(1)));
        Assert.Equal(3, castle.TotalUnitCount);

        // A complete state with the same time as the previous one is accepted, even after a later
        // unit. It replaces the contents, so the count falls from 3 to 2.
        Assert.True(player.ChangeReinforcementsState([CreateCard(3)], [2], acceptsNewUnits: false, time));
        // This is refused despite its later time, because the last state doesn't accept new units.
        Assert.False(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time.AddSeconds(1)));
        Assert.Equal(2, castle.TotalUnitCount);
    }

    [Fact]
    public void Gems_skip_the_wait_for_the_next_reinforcement_request()
    {
        Assert.True(castle.IsReinforcementAvailable);
        castle.LastRequestDate = DateTime.Now;
        var command = new FinishReloadTimeCommand();
        command.Execute(player);
        // Fails for lack of gems: the same command succeeds below once there are 10, of which 10 -
        // 6 = 4 remain.
        Assert.False(command.Result);

        // Slightly less than 1200 seconds are left. Skipping them costs 6 gems.
        player.Resources.GetResourceByType(ResourceType.Gems)!.SetAmount(10);
        command.Execute(player);
        Assert.True(command.Result && castle.IsReinforcementAvailable);
        Assert.Equal(4, player.Resources.GetResourceByType(ResourceType.Gems)!.Amount);
    }

    /// <summary>
    /// The number serves as the id of both the card and its type.
    /// </summary>
    private static Card CreateCard(long id) => new(7, SampleCardType.Create((int)id), 0, 0, [], id);
}
