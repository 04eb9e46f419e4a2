/*
 * Checks that battle records survive serialization and that damaged ones are refused. Most tests
 * pass a value through Copy, which serializes it, reads it back and serializes it again, and then
 * compare single members of the copy. The refusal test instead builds records by hand with a
 * FlatBufferBuilder, so that parts can be left out. The constructor registers the card types and
 * parameters that reading depends on.
 */
using Google.FlatBuffers;

namespace Tovari;

[Collection("Masters")]
public class BattleRecordTests
{
    /// <summary>The card that every new player has as reinforcement.</summary>
    private static readonly CardType soldier = SampleBattle.CreateCard(9100101, units: 5);

    /// <summary>Serialization gives this card to the opponent, because he has no cards.</summary>
    private static readonly CardType starter = SampleBattle.CreateCard(4000601);

    private readonly SampleBattle battle = new(soldier);

    public BattleRecordTests()
    {
        // The SampleBattle from the field initializer already exists at this point, so clearing
        // the tables comes after its creation. Reading a card needs its type in the table.
        Master<CardType>.ForceClearAll();
        Master<CardType>.Add(soldier.Id, soldier);
        Master<CardType>.Add(starter.Id, starter);
        Master<MasterParams>.ForceClearAll();
        Master<MasterParams>.Add(0, new MasterParams());
    }

    [Fact]
    public void Battle_target_details_are_serialized_with_base_reinforcements_and_rewards()
    {
        var opponent = new Player(8, "Marvet", true);
        var searched = new DateTime(2020, 2, 3, 4, 5, 6, DateTimeKind.Utc);
        var read = Copy(new BattleTargetDetails(opponent, 77, searched.AddMinutes(1), searched,
            [new(new Card(7, soldier, 0, 0, [], 5), 3)], BattleMedalReward.CreateSample(),
            new() { [ResourceType.Wheat] = 40, [ResourceType.Gold] = 30 }));

        Assert.Equal((8, "Marvet", 77), (read.Player!.Id, read.Player.Name, read.RngSeed));
        Assert.Equal(opponent.Field.AliveMapElementCount, read.Player.Field.AliveMapElementCount);
        // Comparing two DateTime values ignores their kind, so the kind has to be checked
        // separately.
        Assert.Equal((searched.AddMinutes(1), searched, DateTimeKind.Utc), (read.StartTime, read.SearchedTime, read.SearchedTime.Kind));
        // The last constructor argument of a card is its id, here 5. The 3 is the number of units
        // that belongs to this reinforcement.
        Assert.Equal((5, 3), (read.Reinforcements!.Single().Id, read.ReinforcementUnitCounts!.Single()));
        Assert.Equal([1, 2, 2], read.MedalRewards!.Select(reward => reward.Rewards.Length));
        Assert.Equal([new(ResourceType.Wheat, 40), new(ResourceType.Gold, 30)], read.LeagueAllocatedResources!);
    }

    [Fact]
    public void Battle_rewards_are_serialized_with_points_cards_and_resources()
    {
        var reward = new BattleReward
        {
            DiffPoint = -3, RewardCards = { new Card(7, soldier, 0, 0, [], 5) }, RewardResources = { new(ResourceType.Gold, 40), new(ResourceType.Wheat, 2) },
        };
        var read = Copy(reward);
        Assert.Equal((-3, 5), (read.DiffPoint, read.RewardCards.Single().Id));
        Assert.Equal([(ResourceType.Gold, 40), (ResourceType.Wheat, 2)], read.RewardResources.Select(static resource => (resource.ResourceType, resource.Number)));
    }

    [Fact]
    public void The_error_of_a_refused_opponent_search_is_serialized()
    {
        // With an error there is neither a player nor a list of reinforcements, so code that reads
        // such details has to ask HasErrorMessage first.
        var details = Copy(new BattleTargetDetails((SelectBattleTargetErrorType)1));
        Assert.Equal((true, null, null), (details.HasErrorMessage(), details.Player, details.Reinforcements));
        var targets = Copy(new BattleTargets((BattleTargetsError)1) { Price = 30 });
        Assert.Equal(((BattleTargetsError)1, 30, null), (targets.Error, targets.Price, targets.BattleTargetInfos));
    }

    /// <summary>
    /// Loot without a resource type and materials without an amount must be refused, because they would silently reduce loot and prizes.
    /// </summary>
    [Fact]
    public void Battle_records_with_missing_parts_are_refused()
    {
        // Only the selected team is written, so the result is missing. A new builder is used for
        // each record, because finishing a buffer completes it.
        var builder = new FlatBufferBuilder(64);
        BattleResultDataContents.FinishBattleResultDataContentsBuffer(builder, BattleResultDataContents.CreateBattleResultDataContents(builder, selectedTeam: 1));
        AssertDamaged("has no result", builder);

        builder = new FlatBufferBuilder(64);
        BattleTargetDetailsData.FinishBattleTargetDetailsDataBuffer(builder, BattleTargetDetailsData.CreateBattleTargetDetailsData(
            builder,
            leagueAllocatedTypes: BattleTargetDetailsData.CreateLeagueAllocatedTypesVector(builder, [ResourceType.Gold]),
            leagueAllocatedAmounts: BattleTargetDetailsData.CreateLeagueAllocatedAmountsVector(builder, [5000, 3000])));
        AssertDamaged("has loot without a resource type", builder);

        builder = new FlatBufferBuilder(64);
        // This is the opposite case: the material 502 has no amount. FlatBuffers does not allow
        // nested tables, so the reward is written before the details that refer to it.
        var medal = BattleMedalRewardData.CreateBattleMedalRewardData(
            builder, BattleMedalRewardData.CreateTypeIdsVector(builder, [501, 502]), BattleMedalRewardData.CreateValuesVector(builder, [3]));
        BattleTargetDetailsData.FinishBattleTargetDetailsDataBuffer(builder, BattleTargetDetailsData.CreateBattleTargetDetailsData(
            builder, medalRewards: BattleTargetDetailsData.CreateMedalRewardsVector(builder, [medal])));
        AssertDamaged("has materials without an amount", builder);

        // The text of the exception is checked too, so that a record refused for a different fault
        // does not pass.
        static void AssertDamaged(string fault, FlatBufferBuilder record) => Assert.Contains(
            fault, Assert.Throws<InvalidDataException>(() => FlatBuffersIndex.Instantiate(new ByteBuffer(record.SizedByteArray()), null)).Message);
    }

    [Fact]
    public void A_battle_result_is_serialized_with_the_times_of_destroyed_buildings()
    {
        var result = battle.BattlePlayer.BattleResult;
        // A hundred frames have passed when the time is recorded, which gives the 100 expected
        // below. The time is recorded before the castle is destroyed, and the frame after that
        // must not add a second entry.
        battle.Run(100);
        result.RecordMapElementDestoryTime(battle.Field.Castle!);
        battle.Field.Castle!.Destroy();
        battle.Run(1);
        var read = Copy(result);
        Assert.Equal((result.BattleEndTime, true, result.CurrentStars), (read.BattleEndTime, read.DestroyedCastle, read.CurrentStars));
        Assert.Equal([new(VKBuildingType.Castle, 100)], read.DestroyedTimes);
    }

    [Fact]
    public void The_start_time_of_a_replay_stays_in_UTC()
    {
        var start = new DateTime(2020, 2, 3, 4, 5, 6, DateTimeKind.Utc);
        var read = Copy(new Replay(new EventRecorder(), 0, 5, start));
        // The kind is compared on its own, because a time read back as local or unspecified would
        // still equal the start.
        Assert.Equal((start, DateTimeKind.Utc), (read.StartTime, read.StartTime.Kind));
    }

    /// <summary>Returns a deserialized copy, which must serialize to the same record as the original.</summary>
    private static T Copy<T>(T value)
    {
        // Comparing the bytes of both records also finds values that were written but lost on
        // reading, even if no test checks them by name.
        var record = SerializeUtils.GetByteArray(value!);
        var copy = SerializeUtils.GetObject<T>(record)!;
        Assert.Equal(record, SerializeUtils.GetByteArray(copy));
        return copy;
    }
}
