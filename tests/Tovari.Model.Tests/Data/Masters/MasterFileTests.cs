/*
 * Checks how master tables are saved to a file and loaded again, how damaged or inconsistent data
 * is refused, and how the extra hard mode masters depend on the state of the main ones. The tables
 * are static, so they are shared with the other classes of the "Masters" collection, whose tests
 * xUnit runs one after another. The constructor fills the tables with version 7 and the cards 30,
 * 10 and 20 and keeps the saved bytes in file. Several tests then load file, or a damaged copy of
 * it, over other contents to see which of the two states remains.
 */
using System.Security.Cryptography;
using ExtraMaster;

namespace Tovari;

[Collection("Masters")]
public class MasterFileTests
{
    private readonly byte[] file;

    /// <summary>
    /// xUnit creates a new instance for each test, so the tables and file start from the same state
    /// whatever the previous test left behind. The ids are not in ascending order, so a loader that
    /// sorted them would be noticed.
    /// </summary>
    public MasterFileTests()
    {
        FillMasters(version: 7, 30, 10, 20);
        file = Save();
    }

    [Fact]
    public void Loading_a_master_file_restores_all_masters_in_order()
    {
        // The tables get other contents than file, so the checks below can only pass if loading
        // replaces them: version 8 must become 7 and card 1 must disappear.
        FillMasters(version: 8, 1);
        Assert.Single(Master<CardType>.GetList());

        Masters.LoadAll(new MemoryStream(file));

        Assert.Equal([30, 10, 20], Master<CardType>.GetList().Select(card => card.Id));
        // The lookup by id and the list must hand out the same object, not two equal copies.
        Assert.Same(Master<CardType>.Get(10), Master<CardType>.GetList()[1]);
        var skill = Master<SkillType>.Get(5);
        Assert.Equal((SkillLogicType.HealHp, "120", FixedPoint.HALF), (skill.SkillLogicType, skill.Effects[0], skill.LevelUpRates[0]));
        Assert.Equal(CardBranch.Medic, Assert.IsType<SkillTargetFinderConditionBranch>(skill.TargetFinder!.Condition).Branch);
        Assert.Equal("effect", skill.EffectConditions[0].EffectIds[SkillEffectType.Append]);
        Assert.Equal(7, Masters.VERSION);
        Assert.True(Masters.IsLoaded);
        Assert.Null(Master<CardType>.GetOrDefault(1));
        Assert.Throws<KeyNotFoundException>(() => Master<CardType>.Get(1));
    }

    /// <summary>
    /// Replaces the message that holds the checksum by the same message without it and hashes the
    /// result. This must give the checksum again, which is an MD5 hash of 32 lowercase hex digits
    /// although the property is called CRC.
    /// </summary>
    [Fact]
    public void The_checksum_is_calculated_from_the_file_without_its_checksum()
    {
        var checksum = Masters.CRC;
        Master<MasterParams>.Get(0).Checksum = "";
        var draft = new MemoryStream();
        var stream = new ObjectStream(draft, false);
        Master<MasterParams>.SaveDictionary(stream);
        Assert.Equal(32, checksum.Length);

        // Files with and without a checksum differ only in the message that contains MasterParams.
        var message = draft.ToArray();
        // With the checksum put back, saving the table gives the same bytes as in file, so their
        // position can be searched. If they were not found, IndexOf would return -1 and the slice
        // below would throw.
        Master<MasterParams>.Get(0).Checksum = checksum;
        var withChecksum = new MemoryStream();
        Master<MasterParams>.SaveDictionary(new ObjectStream(withChecksum, false));
        var position = file.AsSpan().IndexOf(withChecksum.ToArray());
        byte[] fileWithoutChecksum = [.. file[..position], .. message, .. file[(position + (int)withChecksum.Length)..]];
        Assert.Equal(Convert.ToHexStringLower(MD5.HashData(fileWithoutChecksum)), checksum);
    }

    [Fact]
    public void Loading_a_damaged_file_fails_and_leaves_the_masters_unchanged()
    {
        FillMasters(version: 8, 1);
        Masters.IsLoaded = true;

        // The loss of a single byte must be noticed. A failed load turns IsLoaded off, which is
        // only visible because it was set to true before, but version 8 and card 1 stay.
        Assert.Throws<InvalidDataException>(() => Masters.LoadAll(new MemoryStream(file[..^1])));

        Assert.False(Masters.IsLoaded);
        Assert.Equal((8, 1), (Masters.VERSION, Master<CardType>.GetList().Single().Id));
        // The fixed seed repeats the same damage in each run. XOR with a value from 1 to 255 is
        // certain to change the byte, while 0 would leave it as it is.
        var random = new Random(5);
        for (var i = 0; i < 300; i++)
        {
            // Each round damages a fresh clone, so the changes do not add up and file stays
            // intact.
            var damaged = (byte[])file.Clone();
            damaged[random.Next(damaged.Length)] ^= (byte)random.Next(1, 256);
            // Some damage only changes a number or a letter and isn't detected.
            if (Record.Exception(() => Masters.LoadAll(new MemoryStream(damaged))) is { } error)
                Assert.IsType<InvalidDataException>(error);
        }
    }

    [Fact]
    public void Duplicate_ids_and_wrong_record_counts_are_reported()
    {
        var card = SampleCardType.Create(10);
        var duplicates = MasterRecordSerializer.Write([card, card]);
        Assert.Contains("Is already exist id: 10", Assert.ThrowsAny<Exception>(() => MasterRecordSerializer.Read<CardType>(duplicates)).Message);
        var truncated = MasterRecordSerializer.Write([card])[..^3];
        Assert.Contains("Problem reading master! Incorrect length", Assert.ThrowsAny<Exception>(() => MasterRecordSerializer.Read<CardType>(truncated)).Message);
        var tooLowCount = MasterRecordSerializer.Write([card, SampleCardType.Create(11)]);
        // The first byte holds the record count. Lowering it from 2 to 1 leaves the second record
        // unread, which must be reported instead of being ignored.
        tooLowCount[0] = 1;
        Assert.Contains("follow the last record", Assert.ThrowsAny<Exception>(() => MasterRecordSerializer.Read<CardType>(tooLowCount)).Message);

        var element = CreateElement(0x0B00);
        var extra = new MemoryStream();
        new ObjectStream(extra, false).WriteArray(MasterRecordSerializer.Write([element, element], (int)MapElementMasterType.Hard));
        // Writing left the position at the end. Without the reset, Load would find nothing to
        // read.
        extra.Position = 0;
        var set = new ExtraMapElementMaster(MapElementMasterType.Hard);
        Assert.Contains("Is already exist MasterId: 2816", Assert.ThrowsAny<Exception>(() => set.Load(new ObjectStream(extra, false))).Message);
    }

    [Fact]
    public void Extra_masters_are_reloaded_only_after_the_masters_were_reset()
    {
        ExtraMapElementMasters.Instance.Initialize();
        ExtraMapElementMasters.Instance.Initialize();
        Masters.LoadAll(new MemoryStream(file));

        ExtraMapElementMasters.Instance.LoadAll(SaveHardModeMasters(0x0B00, 0x0B01));
        // The extra masters are already loaded, so this call must have no effect. Otherwise 0x0100
        // would replace the two ids.
        ExtraMapElementMasters.Instance.LoadAll(SaveHardModeMasters(0x0100));
        Assert.Equal([0x0B00, 0x0B01], MapElementMasterGetter.GetList(MapElementMasterType.Hard).Select(m => m.Id));
        Assert.False(MapElementMasterGetter.Exists(0x0B00, MapElementMasterType.Normal));

        // Resetting the main masters also marks the extra ones as not loaded, so the next LoadAll
        // reads its stream. The broken stream fails and leaves the old ids in place, and the valid
        // one then replaces them.
        Masters.IsLoaded = false;
        Assert.False(ExtraMapElementMasters.Instance.IsLoaded);
        Assert.Throws<InvalidDataException>(() => ExtraMapElementMasters.Instance.LoadAll(new MemoryStream([5, 1])));
        Assert.True(MapElementMasterGetter.Exists(0x0B01, MapElementMasterType.Hard));
        ExtraMapElementMasters.Instance.LoadAll(SaveHardModeMasters(0x0100));
        Assert.Equal(0x0100, MapElementMasterGetter.GetList(MapElementMasterType.Hard).Single().Id);
    }

    /// <summary>
    /// Compares the building counts of two castle levels. Walls rise from 20 to 25, so 5 are
    /// listed, but not as new. The cannon is missing from the current level and is listed as new.
    /// The farm has a count of 0 and is left out.
    /// </summary>
    [Fact]
    public void The_next_castle_level_lists_additionally_allowed_buildings()
    {
        var (cannon, wall, farm) = ((int)VKBuildingType.Cannon, (int)VKBuildingType.Wall, (int)VKBuildingType.Farm);
        Master<MapElementMaster>.Add(cannon, CreateElement(cannon, release: 1000));
        Master<MapElementMaster>.Add(wall, CreateElement(wall));
        Master<MapElementMaster>.Add(farm, CreateElement(farm));
        var (now, next) = (CreateCastle([wall], [20]), CreateCastle([cannon, wall, farm], [1, 25, 0]));

        Dictionary<int, (int, bool)> At(long ticks) => now.GetUnlockBuildings(0, next, MapElementMasterType.Normal, new DateTime(ticks))
            .ToDictionary(u => u.Key, u => (u.Value.Count, u.Value.IsNewBuilding));

        // The cannon is released at tick 1000. At exactly this time it is still hidden, and one
        // tick later it is listed.
        Assert.Equal(new() { [wall] = (5, false) }, At(1000));
        Assert.Equal(new() { [cannon] = (1, true), [wall] = (5, false) }, At(1001));
    }

    /// <summary>
    /// The ids and counts belong together by position. Both vectors are arguments and so exist
    /// before the table is started, because FlatBuffers can't create a vector while a table is
    /// being built.
    /// </summary>
    private static CastleMaster CreateCastle(int[] ids, int[] counts) => SampleTable.Create(builder => CastleMaster.CreateCastleMaster(
        builder, buildingStatusIds: CastleMaster.CreateBuildingStatusIdsVector(builder, ids),
        buildingStatusCounts: CastleMaster.CreateBuildingStatusCountsVector(builder, counts)));

    private static MapElementMaster CreateElement(int id, long release = 0)
        => SampleTable.Create(builder => MapElementMaster.CreateMapElementMaster(builder, id: id, releaseDateTime: release));

    /// <summary>
    /// Clears the tables before filling them, because records of earlier tests would otherwise
    /// remain. MapElementMaster stays empty, so a test that needs buildings adds them itself.
    /// </summary>
    private static void FillMasters(int version, params int[] cardIds)
    {
        Master<MasterParams>.ForceClearAll();
        Master<MasterParams>.Add(0, new MasterParams { Version = version });
        Master<CardType>.ForceClearAll();
        foreach (var id in cardIds)
            Master<CardType>.Add(id, SampleCardType.Create(id));
        Master<MapElementMaster>.ForceClearAll();
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(5, new SkillType(SkillLogicType.HealHp)
        {
            Id = 5,
            Effects = ["120"],
            LevelUpRates = [FixedPoint.HALF],
            TargetFinder = new SkillTargetFinder(new SkillTargetFinderConditionBranch(CardBranch.Medic)),
            EffectConditions = [new SkillEffectCondition { EffectIds = { [SkillEffectType.Append] = "effect" } }],
        });
    }

    private static byte[] Save()
    {
        var stream = new MemoryStream();
        Masters.SaveAll(stream);
        return stream.ToArray();
    }

    /// <summary>
    /// Fills a separate object, so the tests change ExtraMapElementMasters.Instance only through
    /// its own methods. The bytes go into a new stream because the written one is positioned at its
    /// end.
    /// </summary>
    private static MemoryStream SaveHardModeMasters(params int[] ids)
    {
        var sets = new ExtraMapElementMasters();
        sets.Initialize();
        foreach (var id in ids)
            sets.GetByEventId(MapElementMasterType.Hard).Add(id, CreateElement(id));
        var stream = new MemoryStream();
        sets.SaveAll(stream);
        return new MemoryStream(stream.ToArray());
    }
}
