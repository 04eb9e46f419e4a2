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

    // At most five units take part in a battle.
    [Fact]
    public void The_list_splits_an_entry_where_the_next_battle_ends()
    {
        Assert.Equal([(1L, 3), (2L, 2)], castle.GetAvailableContents().Select(entry => (entry.Card.Id, entry.Count)));
        var (cards, counts) = castle.GetContentsForCardList(out var notAvailable);
        Assert.Equal([3, 2, 2], counts);
        Assert.Equal([0L, 1L, 2L], cards.Select(card => card.Id));
        Assert.Equal(2, notAvailable);

        castle.ClearUnits();
        castle.AddUnit(CreateCard(1), 5);
        castle.AddUnit(CreateCard(2), 4);
        Assert.Equal([5, 4], castle.GetContentsForCardList(out notAvailable).Counts);
        Assert.Equal(1, notAvailable);
    }

    [Fact]
    public void An_opponent_sees_the_castle_without_the_general_who_calls_its_units()
    {
        castle.ClearUnits();
        castle.AddUnit(new Card(7, SampleBattle.CreateCard(301, mana: 10), 0, 0, [], 9), 7);
        player.OptimizeBattleTarget();
        Assert.Equal((7, -1), (castle.BuildingInfo.unitCount, castle.BuildingInfo.parameterPercentage));
    }

    [Fact]
    public void What_a_friend_protects_in_his_box_is_no_concern_of_who_gets_his_units()
    {
        var sent = new Card(8, SampleBattle.CreateCard(301), 0, 0, [], 9);
        sent.ChangeLock();
        Master<CardType>.ForceClearAll();
        Master<CardType>.Add(301, sent.Type);
        Assert.False(CommandUtils.GetCardFromData(player, Table.GetRootAsCardType<CardData>(new ByteBuffer(sent.SerializeRoot().AsSpan().ToArray())))!.IsLock);
    }

    [Fact]
    public void Units_move_to_the_new_castle()
    {
        castle.LastRequestDate = new DateTime(2030, 1, 1);
        castle.StartUpgrade();
        castle.InstantlyComplete(true);
        var upgraded = (ReinforcementCastle)castle.CompleteUpgrade(player);
        Assert.Equal((7, 0), (upgraded.TotalUnitCount, castle.TotalUnitCount));
        Assert.Equal(new DateTime(2030, 1, 1), upgraded.LastRequestDate);
    }

    [Fact]
    public void Nobody_is_asked_for_help_that_would_hardly_find_room()
    {
        var soldier = new Card(7, SampleBattle.CreateCard(301, mana: 10), 0, 0, [], 9);
        castle.ClearUnits();
        castle.AddUnit(soldier, 8);
        Assert.Equal((100, 80, false), (castle.MaxCapacity, castle.TotalCost, castle.IsFull));
        castle.AddUnit(soldier, 1);
        Assert.True(castle.IsFull);
    }

    /// <summary>Notifications can arrive out of order, and during a battle reinforcements are ignored.</summary>
    [Fact]
    public void Late_news_of_reinforcements_change_nothing()
    {
        var time = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        Assert.True(player.ChangeReinforcementsState([CreateCard(3)], [2], on: true, time));
        Assert.False(player.ChangeReinforcementsState([CreateCard(4)], [9], on: true, time.AddSeconds(-1)));
        Assert.False(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time));
        Assert.True(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time.AddSeconds(1)));
        Assert.Equal(3, castle.TotalUnitCount);

        Assert.True(player.ChangeReinforcementsState([CreateCard(3)], [2], on: false, time));
        Assert.False(player.OnAddUnitToReinforcementCastle(CreateCard(5), 1, time.AddSeconds(1)));
        Assert.Equal(2, castle.TotalUnitCount);
    }

    [Fact]
    public void The_next_request_can_be_bought()
    {
        Assert.True(castle.IsReinforcementAvailable);
        castle.LastRequestDate = DateTime.Now;
        var command = new FinishReloadTimeCommand();
        command.Execute(player);
        Assert.False(command.Result);

        // Slightly less than 1200 seconds are left, which costs 6 gems.
        player.Resources.GetResourceByType(ResourceType.Gems)!.SetAmount(10);
        command.Execute(player);
        Assert.True(command.Result && castle.IsReinforcementAvailable);
        Assert.Equal(4, player.Resources.GetResourceByType(ResourceType.Gems)!.Amount);
    }

    private static Card CreateCard(long id) => new(7, SampleCardType.Create((int)id), 0, 0, [], id);
}
