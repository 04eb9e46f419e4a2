/*
 * Tests how generated tables read, write and overwrite fields, mostly on tiny records built by
 * hand. The two Finish overloads turn a builder callback into the bytes of a record, and Open
 * reads these bytes as the table type of choice. Writing slots by number lets a test imitate
 * records of other schema versions, which the generated Create methods can't produce.
 */
using Google.FlatBuffers;

namespace Tovari.Tests;

public class TableTests
{
    [Fact]
    public void Absent_fields_read_as_their_defaults()
    {
        // The table has no slots at all. A record doesn't say which table it holds, so the same
        // bytes serve for each type opened below.
        var record = Finish(builder => builder.StartTable(0));

        Assert.Equal(CardTarget.Surface, Open<CardType>(record).Target);
        Assert.Equal((1000, ResourceType.Gold), (Open<BaseResourceData>(record).MaxAmount, Open<BaseResourceData>(record).ResourceType));
        Assert.Equal((TutorialStep.END, 50), (Open<PlayerPrivateData>(record).TutorialStep, Open<PlayerPrivateData>(record).InitialMaxCardCount));
        Assert.True(Open<QuestFlatData>(record).GotReward);

        var card = Open<CardType>(record);
        Assert.Null(card.Name);
        Assert.Null(card.GetNameBytes());
        // On an absent vector even index 3 gives the default 0, whereas an index beyond the end of
        // a stored vector throws.
        Assert.Equal((0, 0), (card.EvolutionMaterialsLength, card.GetEvolutionMaterials(3)));
        Assert.Null(Open<MapElementData>(record).GetSpecialization(new BarrackData()));
        Assert.Null(Open<PlayerData>(record).Field);
    }

    [Fact]
    public void Default_values_are_not_stored_in_a_record()
    {
        // The arguments equal the defaults of their fields, so the builder leaves them out and the
        // bytes match those of an empty table.
        var withDefaults = Finish(builder => BaseResourceData.CreateBaseResourceData(builder, 0, 1000, ResourceType.Gold));
        var empty = Finish(builder => BaseResourceData.StartBaseResourceData(builder));

        Assert.Equal(empty, withDefaults);
    }

    [Fact]
    public void Records_of_older_and_newer_schemas_can_be_read()
    {
        // The older record knows only slot 0, so the later fields must fall back to their
        // defaults.
        var older = Finish(builder =>
        {
            builder.StartTable(1);
            builder.AddInt(0, 7, 0);
        });
        var newer = Finish(builder =>
        {
            builder.StartTable(40);
            // Slot 39 is unknown to the reader and must be ignored. Its value 1 differs from the
            // default 0 passed last, otherwise it wouldn't be stored.
            builder.AddInt(39, 1, 0);
            builder.AddInt(0, 7, 0);
        });

        foreach (var record in new[] { older, newer })
        {
            var ranking = Open<StageClearTimeRankingDataTable>(record);
            Assert.Equal((7, 0), (ranking.StageId, ranking.MyRankerIndex));
            Assert.Null(ranking.MySelf);
        }
    }

    [Fact]
    public void A_deprecated_field_is_skipped()
    {
        var record = Finish(builder =>
        {
            builder.StartTable(18);
            builder.AddInt(17, 5, 0);
            // Slot 10 belongs to the deprecated field. Its 99 must not appear in another field:
            // BuildingType reads 4 from slot 9, ModelLevelDiff reads 5 from slot 17, and
            // ReleaseDateTime stays 0.
            builder.AddInt(10, 99, 0);
            builder.AddInt(9, 4, 0);
        });

        var master = Open<MapElementMaster>(record);

        Assert.Equal((4, 0, 5), (master.BuildingType, master.ReleaseDateTime, master.ModelLevelDiff));
    }

    [Fact]
    public void A_reused_table_object_returns_the_values_of_the_new_record()
    {
        // The string is written while the arguments are evaluated, before the table is started,
        // because FlatBuffers can't write a string inside an open table.
        var first = Finish(builder => CardType.CreateCardType(builder, name: builder.CreateString("歩兵")));
        var second = Finish(builder => CardType.CreateCardType(builder, name: builder.CreateString("弓兵")));

        var card = Open<CardType>(first);
        // Reading the name before the object is reused would reveal a string kept from the first
        // record.
        Assert.Equal("歩兵", card.Name);

        Assert.Same(card, CardType.GetRootAsCardType(new ByteBuffer(second), card));
        Assert.Equal("弓兵", card.Name);
    }

    [Fact]
    public void A_union_returns_its_table_only_for_the_stored_type()
    {
        var record = Finish(builder => BaseResourceData.CreateBaseResourceData(
            builder,
            specializationType: ResourceUnion.GemResourceData,
            specialization: GemResourceData.CreateGemResourceData(builder, 20).Value));

        var resource = Open<BaseResourceData>(record);

        Assert.Equal(20, resource.GetSpecialization(new GemResourceData())?.PurchaseAmount);
        // Asking for another table type must give null, not the bytes of the gem table read with
        // the wrong layout.
        Assert.Null(resource.GetSpecialization(new TimedResourceData()));
    }

    [Fact]
    public void Only_stored_numbers_can_be_overwritten()
    {
        var reward = Open<RewardGemData>(Finish(builder => RewardGemData.CreateRewardGemData(builder, 5)));
        Assert.True(reward.MutateNumber(8));
        Assert.Equal(8, reward.Number);

        // Overwriting happens in place and can't add a field, so a record without a stored number
        // has nowhere to put the 8.
        var empty = Open<RewardGemData>(Finish(RewardGemData.StartRewardGemData));
        Assert.False(empty.MutateNumber(8));
        Assert.Equal(0, empty.Number);
    }

    [Fact]
    public void Raw_bytes_of_a_vector_include_all_bytes_of_each_element()
    {
        var record = Finish(builder => HitboxData.CreateHitboxData(builder, HitboxData.CreateDataVector(builder, [1, 85])));

        // Each element is a four-byte integer with the lowest byte first, so 85 becomes 85, 0, 0,
        // 0.
        Assert.Equal([1, 0, 0, 0, 85, 0, 0, 0], Open<HitboxData>(record).GetDataBytes()!.Value.ToArray());
    }

    [Fact]
    public void Reading_beyond_the_end_of_a_vector_throws()
    {
        var record = Finish(builder => HitboxData.CreateHitboxData(builder, HitboxData.CreateDataVector(builder, [1])));

        Assert.Throws<ArgumentOutOfRangeException>(() => Open<HitboxData>(record).GetData(1));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void Creating_a_table_without_a_required_field_throws(int fireDamage) =>
        Assert.Throws<InvalidOperationException>(() => BallistaMaster.CreateBallistaMaster(new FlatBufferBuilder(32), fireDamage: fireDamage));

    /// <summary>
    /// Despite its name, GetRootAsCardType opens the record as T.
    /// </summary>
    private static T Open<T>(byte[] record) where T : Table, new() => Table.GetRootAsCardType<T>(new ByteBuffer(record));

    /// <summary>Ends the table that <paramref name="start"/> has started, and returns the record.</summary>
    private static byte[] Finish(Action<FlatBufferBuilder> start)
    {
        var builder = new FlatBufferBuilder(32);
        start(builder);
        // EndTable returns the position of the table, which becomes the root. FlatBuffers
        // identifiers must have four characters.
        builder.Finish(builder.EndTable(), "TEST");
        return builder.SizedByteArray();
    }

    /// <summary>
    /// For the Create methods, which end their table themselves. Calling EndTable again would fail,
    /// as no table is open.
    /// </summary>
    private static byte[] Finish<T>(Func<FlatBufferBuilder, Offset<T>> create) where T : Table
    {
        var builder = new FlatBufferBuilder(32);
        builder.Finish(create(builder).Value, "TEST");
        return builder.SizedByteArray();
    }
}
