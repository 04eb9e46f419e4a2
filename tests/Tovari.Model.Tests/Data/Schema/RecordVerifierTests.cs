/*
 * Opens damaged, truncated and maliciously built records and expects InvalidDataException or a
 * record that can be read in full. Random tests go through TryRead, which opens a record and then
 * reads its fields, while Damage makes the broken copies. The other tests build one special record
 * each and check how opening it fails.
 */
using Google.FlatBuffers;

namespace Tovari.Tests;

/// <summary>Tests that a damaged record is either refused when it is opened or readable in every field.</summary>
public class RecordVerifierTests
{
    public static TheoryData<Type> TableTypes =>
    [
        typeof(PlayerData), typeof(FieldData), typeof(UserResourcesData), typeof(ItemBoxData), typeof(MapElementMaster),
        typeof(CardType), typeof(QuestMaster), typeof(BattleTargetDetailsData), typeof(ScoreEventBonusSettingData),
    ];

    [Theory]
    [MemberData(nameof(TableTypes))]
    public void Damaged_records_are_refused_or_readable(Type table)
    {
        // A seed taken from the name's length gives the same damage in every run, so a failure can
        // be repeated.
        var random = new Random(table.Name.Length);
        var intact = SampleRecords.Create(table);
        var refused = 0;
        for (var i = 0; i < 3000; i++)
        {
            if (!TryRead(table, Damage(intact, random)))
                refused++;
        }

        // At least a tenth of the 3000 copies must be refused, and at least one must be accepted,
        // so that both outcomes of TryRead are exercised.
        Assert.InRange(refused, 300, 2999);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(7)]
    [InlineData(60)]
    public void A_record_cut_short_is_refused(int length)
    {
        var record = SampleRecords.Create(typeof(PlayerData));

        Assert.False(TryRead(typeof(PlayerData), record[..length]));
    }

    [Fact]
    public void A_small_record_that_expands_to_a_huge_object_is_refused()
    {
        // Each wallet contains the previous one a hundred times, so a few kilobytes would expand to 10^40 resources.
        var builder = new FlatBufferBuilder(1024);
        var resource = BaseResourceData.CreateBaseResourceData(builder, 1);
        for (var i = 0; i < 20; i++)
        {
            // All 100 elements are the same offset, so a level adds only some 400 bytes while the
            // expanded size grows a hundredfold.
            var copies = PrioritizedResourcesData.CreateResourcesVector(builder, Enumerable.Repeat(resource, 100).ToArray());
            var wallet = PrioritizedResourcesData.CreatePrioritizedResourcesData(builder, copies);
            resource = BaseResourceData.CreateBaseResourceData(
                builder, specializationType: ResourceUnion.PrioritizedResourcesData, specialization: wallet.Value);
        }

        BaseResourceData.FinishBaseResourceDataBuffer(builder, resource);

        var error = Assert.Throws<InvalidDataException>(() => BaseResourceData.GetRootAsBaseResourceData(builder.DataBuffer));
        // Checking the message keeps a refusal for another reason, such as the nesting, from
        // passing this test.
        Assert.Contains("makes the record too large", error.Message);
    }

    [Fact]
    public void Excessive_nesting_is_refused_without_a_stack_overflow()
    {
        var builder = new FlatBufferBuilder(1024);
        var resource = BaseResourceData.CreateBaseResourceData(builder, 1);
        // With one element per wallet the expanded size grows only linearly, so depth is the
        // difficulty here. A stack overflow can't be caught and would end the whole test process.
        for (var i = 0; i < 100_000; i++)
        {
            var wallet = PrioritizedResourcesData.CreatePrioritizedResourcesData(
                builder, PrioritizedResourcesData.CreateResourcesVector(builder, [resource]));
            resource = BaseResourceData.CreateBaseResourceData(
                builder, specializationType: ResourceUnion.PrioritizedResourcesData, specialization: wallet.Value);
        }

        BaseResourceData.FinishBaseResourceDataBuffer(builder, resource);

        Assert.Throws<InvalidDataException>(() => BaseResourceData.GetRootAsBaseResourceData(builder.DataBuffer));
    }

    [Fact]
    public void The_error_names_the_missing_required_field()
    {
        var builder = new FlatBufferBuilder(32);
        // The table is ended without any field being added, so the required one is absent.
        builder.StartTable(2);
        builder.Finish(builder.EndTable());

        var error = Assert.Throws<InvalidDataException>(() => BallistaMaster.GetRootAsBallistaMaster(builder.DataBuffer));

        Assert.Equal("Damaged record: BallistaMaster.DefenceMaster is missing.", error.Message);
    }

    private static byte[] Damage(byte[] intact, Random random)
    {
        // The intact record is the source of all rounds, so damage must go into a copy or it would
        // accumulate.
        var record = (byte[])intact.Clone();
        for (var i = random.Next(1, 4); i > 0; i--)
        {
            var position = random.Next(record.Length);
            // Setting 0xff tends to make offsets and lengths negative or huge, and the last case
            // flips exactly one bit.
            record[position] = random.Next(3) switch
            {
                0 => (byte)random.Next(256),
                1 => 0xff,
                _ => (byte)(record[position] ^ (1 << random.Next(8))),
            };
        }

        // One copy in four is also cut, to between 0 and Length - 1 bytes, so it loses at least
        // one.
        return random.Next(4) == 0 ? record[..random.Next(record.Length)] : record;
    }

    /// <summary>Returns false if the record is refused. Errors while its fields are read fail the test.</summary>
    private static bool TryRead(Type table, byte[] record)
    {
        var root = (Table)Activator.CreateInstance(table)!;
        try
        {
            // Despite its name, this opens a record of whichever table type the root object has.
            Table.GetRootAsCardType(new ByteBuffer(record), root);
        }
        catch (InvalidDataException)
        {
            return false;
        }

        // This stands outside the try block, so even an InvalidDataException thrown here fails the
        // test instead of counting as a refusal.
        RecordReader.Read(root);
        return true;
    }
}
