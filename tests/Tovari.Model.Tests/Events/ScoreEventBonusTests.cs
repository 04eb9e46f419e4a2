using Google.FlatBuffers;
using Velmora.RaidBossEvent;

namespace Tovari;

public class ScoreEventBonusTests
{
    private readonly ScoreEventBonusSetting setting = new();

    public ScoreEventBonusTests()
    {
        setting.AddRankBonus(ScoreEventCourseRank.A, 30);
        setting.AddStarCountBonus(9, 15);
        setting.AddSymbolBonus("tomrel", 0, 10);
        setting.AddSymbolBonus("tomrel", 2, 20);
        setting.AddSymbolBonus("brasko", 1, 5);
        setting.AddBuildingTypeBonus(ScoreEventCourseRank.C, VKBuildingType.Cannon, new() { count = 2, limitSeconds = 90, percaentage = 40 });
        setting.AddBuildingTypeBonus(ScoreEventCourseRank.B, VKBuildingType.Mortar, new() { count = 1, constantSeconds = 30 });
        setting.AddBattleScoreBonus(ScoreEventCourseRank.B, 1, 1000, 50);
        setting.AddBattleScoreBonus(ScoreEventCourseRank.B, 3, 500, 80);
    }

    [Fact]
    public void Groups_are_stored_in_one_row_with_their_sizes()
    {
        var record = setting.SerializeRoot();
        var data = ScoreEventBonusSettingData.GetRootAsScoreEventBonusSettingData(new ByteBuffer(record.buff, record.startPos));

        Assert.Equal([2, 0, 2, 1, 1], FlatArray.ReadNumbers<int>(data.GetSymbolBonusValABytes()));
        Assert.Equal([10, 20, 5], FlatArray.ReadNumbers<int>(data.GetSymbolBonusValBBytes()));
        Assert.Equal([1, 1536, 1, 512], FlatArray.ReadNumbers<int>(data.GetBuildingTypeBonusABytes()));
        Assert.Equal([2, 1, 1000, 50, 3, 500, 80], FlatArray.ReadNumbers<int>(data.GetBattleScoreBonusValsBytes()));
    }

    [Fact]
    public void A_fort_keeps_its_rules()
    {
        var grades = new ScoreEventGradeInfo();
        grades.Set(ScoreEventGrade.SS, 5000, 70);
        var fort = new RaidBossEventStageType
        {
            Id = 11,
            EventId = 2,
            OwnerMapTypeId = 3,
            Name = "東の砦",
            Difficulty = Difficulty.Hard,
            MapElementMasterType = MapElementMasterType.Hard,
            FirstClearBonus = 150,
            GradeInfo = grades,
            BonusSettings = setting,
            Level = StageLevel.Hard,
        };

        var read = SerializeUtils.GetObject<RaidBossEventStageType>(SerializeUtils.GetByteArray(fort))!;

        Assert.Equivalent(fort, read);
        Assert.Equal(Make.SerializeToString(fort), Make.SerializeToString(read));
    }

    [Fact]
    public void A_group_larger_than_its_row_is_damage()
    {
        var builder = new FlatBufferBuilder(32);
        var symbols = ScoreEventBonusSettingData.CreateSymbolBonusKeysVector(builder, [builder.CreateString("tomrel")]);
        var limitBreaks = ScoreEventBonusSettingData.CreateSymbolBonusValAVector(builder, [int.MaxValue, 1]);
        ScoreEventBonusSettingData.FinishScoreEventBonusSettingDataBuffer(builder, ScoreEventBonusSettingData.CreateScoreEventBonusSettingData(
            builder, symbolBonusKeys: symbols, symbolBonusValA: limitBreaks));

        var record = builder.SizedByteArray();
        Assert.Throws<InvalidDataException>(() => SerializeUtils.GetObjectInternal([(byte)record.Length, .. record]));
    }
}
