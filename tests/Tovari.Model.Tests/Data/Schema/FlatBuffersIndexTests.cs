/*
 * Checks that FlatBuffersIndex creates the right object from a FlatBuffers record and that the
 * object can be written again without losing data. A record is either built by hand, generated by
 * SampleRecords for a table type, or produced by SerializeRoot. Instantiate then reads it, finding
 * the type through the identifier in the record if none is passed. Further tests cover records
 * with missing parts and records embedded in JSON through the FlatSerializer converter. No master
 * tables are filled here.
 */
using Google.FlatBuffers;
using Newtonsoft.Json;
using Velmora.RaidBossEvent;

namespace Tovari.Tests;

public class FlatBuffersIndexTests
{
    private static readonly JsonSerializerSettings Settings = new() { Converters = { new FlatSerializer() } };

    /// <summary>
    /// UserId needs more than 32 bits and the name is not ASCII, so a cut number or a wrong text
    /// encoding would be noticed.
    /// </summary>
    private readonly FriendInfo friend = new()
    {
        UserId = 1L << 40,
        Name = "セルヴィン",
        Trophy = 1200,
        GiveDonation = 3,
        ReceivedDonation = 4,
        LastAccessDate = new DateTime(2026, 4, 1, 12, 0, 0, DateTimeKind.Utc),
        UpdateInfoDate = new DateTime(2026, 4, 2, 12, 0, 0, DateTimeKind.Utc),
    };

    [Theory]
    [InlineData("FINF")]
    [InlineData(null)]
    public void A_record_is_deserialized_to_the_type_of_its_identifier(string? identifier)
    {
        var record = friend.SerializeRoot();
        // The builder fills its buffer from the end towards the start, so the record reaches up to
        // the last byte and begins at startPos, not at 0.
        Assert.Equal(record.buff.Length, record.startPos + record.len);

        var read = FlatBuffersIndex.Instantiate(new ByteBuffer(record.buff, record.startPos), identifier);

        Assert.Equivalent(friend, read);
        Assert.Equal(DateTimeKind.Utc, Assert.IsType<FriendInfo>(read).LastAccessDate.Kind);
    }

    /// <summary>No field of these records has its default value, so the test fails if a field gets lost.</summary>
    [Theory]
    [InlineData(typeof(LoginBonusNotifyData))]
    [InlineData(typeof(QuestFlatData))]
    [InlineData(typeof(RewardResourceData))]
    [InlineData(typeof(ScoreEventGradeInfoData))]
    [InlineData(typeof(ScoreEventRankingDataTable))]
    [InlineData(typeof(ScoreEventReplayDataTable))]
    [InlineData(typeof(StageClearTimeRankingDataTable))]
    [InlineData(typeof(StoryDatabaseData))]
    [InlineData(typeof(TeamData))]
    [InlineData(typeof(UserSettingsData))]
    [InlineData(typeof(RaidBossChangeNotifyData))]
    [InlineData(typeof(RaidBossEventBattleHistoryData))]
    [InlineData(typeof(RaidBossEventBattleRankingData))]
    [InlineData(typeof(RaidBossEventLobbyData))]
    [InlineData(typeof(RaidBossEventRankingDataTable))]
    public void Deserialized_records_keep_all_fields_when_serialized_again(Type table)
    {
        // Null as identifier makes Instantiate take it from the record. The fields are compared
        // instead of the bytes, because FlatBuffers may arrange the same values differently.
        var record = SampleRecords.Create(table);
        var read = (IBaseFlatSerializable)FlatBuffersIndex.Instantiate(new ByteBuffer(record), null)!;
        Assert.Equal(ReadFields(table, record), ReadFields(table, read.SerializeRoot().AsSpan().ToArray()));
    }

    /// <summary>
    /// The index creates no object for these tables. It must answer with null and not throw.
    /// </summary>
    [Theory]
    [InlineData(typeof(CardAbilityData))]
    [InlineData(typeof(CardType))]
    public void Records_that_only_occur_inside_others_are_read_as_null(Type table) =>
        Assert.Null(FlatBuffersIndex.Instantiate(new ByteBuffer(SampleRecords.Create(table)), null));

    /// <summary>
    /// Collects the identifiers by reflection, so a table added to SampleRecords is tested without
    /// a change here. Tables without a GetIdentifier method give null, which OfType drops, and
    /// Distinct removes repeated identifiers.
    /// </summary>
    public static TheoryData<string> Identifiers =>
        [.. SampleRecords.Tables.Select(static table => table.GetMethod("GetIdentifier")?.Invoke(null, null) as string).OfType<string>().Distinct()];

    /// <summary>A record that can be read but not written again could prevent the game from saving the player's data.</summary>
    [Theory]
    [MemberData(nameof(Identifiers))]
    public void A_record_without_any_field_is_refused_or_can_be_written_again(string identifier)
    {
        var builder = new FlatBufferBuilder(32);
        // A table with 0 fields is valid in FlatBuffers: numbers read as their defaults, and
        // texts, vectors and nested tables as null.
        builder.StartTable(0);
        builder.Finish(builder.EndTable(), identifier);
        AssertRefusedOrWritable(builder);
    }

    [Fact]
    public void A_timed_resource_without_its_data_is_refused_or_can_be_written_again()
    {
        // The record names TimedResourceData as the type of its union but contains no value for
        // it, so a reader that trusts the type alone would find null.
        var builder = new FlatBufferBuilder(32);
        BaseResourceData.FinishBaseResourceDataBuffer(builder, BaseResourceData.CreateBaseResourceData(
            builder, 40, 90, ResourceType.Milk, ResourceUnion.TimedResourceData));
        AssertRefusedOrWritable(builder);
    }

    /// <summary>
    /// Only reading stands inside the try block. An exception from SerializeRoot must fail the
    /// test, because by then the record has been accepted. A result of null also counts as refused.
    /// </summary>
    private static void AssertRefusedOrWritable(FlatBufferBuilder builder)
    {
        IBaseFlatSerializable? read;
        try
        {
            read = FlatBuffersIndex.Instantiate(new ByteBuffer(builder.SizedByteArray()), null) as IBaseFlatSerializable;
        }
        catch (Exception)
        {
            // Any exception counts as refused.
            return;
        }
        read?.SerializeRoot();
    }

    /// <summary>
    /// Only the result is set, so serializing must cope with the missing player data.
    /// </summary>
    [Fact]
    public void A_failed_player_lookup_is_serialized_with_its_reason()
    {
        var answer = new OtherFriendInformation { GetOtherPlayerResult = GetOtherPlayerResult.NotFoundTargetUser };

        Assert.Equivalent(answer, SerializeAndDeserialize(answer));
    }

    [Fact]
    public void Resources_and_received_rewards_of_a_stage_are_deserialized()
    {
        var builder = new FlatBufferBuilder(32);
        var milk = BaseResourceData.CreateBaseResourceData(builder, 40, 90, ResourceType.Milk);
        CampaignRewardData.FinishCampaignRewardDataBuffer(builder, CampaignRewardData.CreateCampaignRewardData(
            builder,
            CampaignRewardData.CreateResourcesVector(builder, [milk]),
            CampaignRewardData.CreateIsGotMedalRewardsVector(builder, [true, false, true])));

        var reward = (CampaignReward)FlatBuffersIndex.Instantiate(new ByteBuffer(builder.SizedByteArray()), null)!;

        Assert.Equal([true, false, true], reward.IsGotMedalRewards!);
        Assert.Equal((ResourceType.Milk, 40, 90), (reward.Resources![0].Type, reward.Resources[0].Amount, reward.Resources[0].MaxAmount));
        // An empty list is not kept apart from a missing one: it is read back as null.
        reward.IsGotClearTimeRewards = [];
        Assert.Null(((CampaignReward)SerializeAndDeserialize(reward)!).IsGotClearTimeRewards);
    }

    /// <summary>
    /// Initialize takes the maximum first, so 90, 40 gives an amount of 40 of 90. IsType accepts
    /// only the exact class, so reading a TimedResource, even one with equal values, would fail the
    /// test.
    /// </summary>
    [Fact]
    public void A_timed_resource_is_deserialized_as_a_plain_resource()
    {
        var milk = new TimedResource(FixedPoint.ONE, ResourceType.Milk);
        milk.Initialize(90, 40);

        var read = Assert.IsType<BaseResource>(SerializeAndDeserialize(milk));

        Assert.Equal((ResourceType.Milk, 40, 90), (read.Type, read.Amount, read.MaxAmount));
    }

    /// <summary>
    /// The record lists the categories 8 and 2. They keep their places at the front, and the
    /// missing ones from 0 to 9 follow in ascending order.
    /// </summary>
    [Fact]
    public void An_item_box_keeps_its_category_order_and_appends_missing_categories()
    {
        var builder = new FlatBufferBuilder(32);
        var stacks = ItemBoxData.CreateItemBoxValueVector(builder, [ItemBoxValueData.CreateItemBoxValueData(builder), ItemBoxValueData.CreateItemBoxValueData(builder)]);
        ItemBoxData.FinishItemBoxDataBuffer(builder, ItemBoxData.CreateItemBoxData(builder, ItemBoxData.CreateCategoriesVector(builder, [8, 2]), stacks));

        var box = (Velmora.ItemBox)FlatBuffersIndex.Instantiate(new ByteBuffer(builder.SizedByteArray()), null)!;

        Assert.Equal([8, 2, 0, 1, 3, 4, 5, 6, 7, 9], box.ItemDic.Keys.Select(static type => (int)type));
    }

    /// <summary>
    /// The id is the one for quest login bonuses, but no quests are set. Serializing must neither
    /// fail on this nor drop the other fields.
    /// </summary>
    [Fact]
    public void A_login_bonus_without_quests_is_serialized_completely()
    {
        var bonus = new LoginBonusNotify { LoginBonusId = LoginBonusNotify.QUEST_LOGIN_BONUS_ID, DayCount = 5 };

        Assert.Equivalent(bonus, SerializeAndDeserialize(bonus));
    }

    /// <summary>
    /// A record becomes an object whose property x holds its bytes as text, and null stays null.
    /// The converter also accepts an array when a single record type is requested, and then returns
    /// a list.
    /// </summary>
    [Fact]
    public void Records_inside_JSON_are_encoded_as_text()
    {
        var json = JsonConvert.SerializeObject(new[] { friend, null }, Settings);

        Assert.Equal($$"""[{"x":"{{Make.SerializeToString(friend)}}"},null]""", json);
        Assert.Equivalent(
            new List<IBaseFlatSerializable?> { friend, null },
            JsonConvert.DeserializeObject(json, typeof(IBaseFlatSerializable), Settings));
    }

    [Fact]
    public void JSON_without_a_record_is_read_as_null_or_throws()
    {
        Assert.Null(JsonConvert.DeserializeObject<FriendInfo>("""{"x":""}""", Settings));
        // An object without the property x is an error and is not silently read as null.
        var error = Assert.Throws<JsonSerializationException>(
            () => JsonConvert.DeserializeObject<FriendInfo>("""{"y":"AAAA"}""", Settings));
        Assert.Equal("Missing data property?", error.Message);
    }

    /// <summary>
    /// Turns a record into JSON text, so that two records can be compared as strings and a failed
    /// test shows the differing field. The table type is only known at run time, so its instance is
    /// created by reflection and passed to GetRootAsCardType, which serves here for other tables
    /// too.
    /// </summary>
    private static string ReadFields(Type table, byte[] record) =>
        RecordReader.Read(Table.GetRootAsCardType(new ByteBuffer(record), (Table)Activator.CreateInstance(table)!)).ToJsonString();

    /// <summary>
    /// Passes no identifier, so the type must be found in the record itself. Reading has to begin
    /// at startPos, because the buffer can have unused bytes before it.
    /// </summary>
    private static object? SerializeAndDeserialize(IBaseFlatSerializable value)
    {
        var record = value.SerializeRoot();
        return FlatBuffersIndex.Instantiate(new ByteBuffer(record.buff, record.startPos), null);
    }
}
