/*
 * Checks the bonus settings of score events: their compact serialized form, also inside a raid
 * stage, and the points calculated from them. The constructor fills one setting that most of the
 * calculations and the serialization tests read, while the building tests create their own to get
 * simple time limits. Card bonuses are found through the symbols of card types, so those tests
 * first register cards in the static master table.
 */
using Google.FlatBuffers;
using Velmora.RaidBossEvent;

namespace Tovari;

[Collection("Masters")]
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
        // For stage 1 each full 1000 points of score give one point, up to 50.
        setting.AddBattleScoreBonus(ScoreEventCourseRank.B, 1, 1000, 50);
        setting.AddBattleScoreBonus(ScoreEventCourseRank.B, 3, 500, 80);
    }

    [Fact]
    public void Bonus_groups_are_serialized_as_one_array_with_their_sizes()
    {
        var record = setting.SerializeRoot();
        // FlatBuffers fills its buffer from the end, so the data begins at startPos and not at 0.
        var data = ScoreEventBonusSettingData.GetRootAsScoreEventBonusSettingData(new ByteBuffer(record.buff, record.startPos));

        // Each group starts with its size: two limit break counts (0 and 2) for the first symbol,
        // then one (1) for the second. The percentages in the next array have no sizes of their
        // own, so they can be split only with these.
        Assert.Equal([2, 0, 2, 1, 1], FlatArray.ToNumbers<int>(data.GetSymbolBonusValABytes()));
        Assert.Equal([10, 20, 5], FlatArray.ToNumbers<int>(data.GetSymbolBonusValBBytes()));
        Assert.Equal([1, 1536, 1, 512], FlatArray.ToNumbers<int>(data.GetBuildingTypeBonusABytes()));
        // The size 2 is followed by two triples of stage, score per point and cap.
        Assert.Equal([2, 1, 1000, 50, 3, 500, 80], FlatArray.ToNumbers<int>(data.GetBattleScoreBonusValsBytes()));
    }

    [Fact]
    public void A_raid_stage_is_serialized_with_its_bonus_settings()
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
        // The text is compared in addition to the public members that Equivalent looks at.
        Assert.Equal(Make.SerializeToString(fort), Make.SerializeToString(read));
    }

    [Fact]
    public void A_bonus_group_larger_than_its_array_is_refused()
    {
        var builder = new FlatBufferBuilder(32);
        var symbols = ScoreEventBonusSettingData.CreateSymbolBonusKeysVector(builder, [builder.CreateString("tomrel")]);
        // The group claims int.MaxValue entries, but one follows. The reader must compare the size
        // with the array before using it.
        var limitBreaks = ScoreEventBonusSettingData.CreateSymbolBonusValAVector(builder, [int.MaxValue, 1]);
        ScoreEventBonusSettingData.FinishScoreEventBonusSettingDataBuffer(builder, ScoreEventBonusSettingData.CreateScoreEventBonusSettingData(
            builder, symbolBonusKeys: symbols, symbolBonusValA: limitBreaks));

        var record = builder.SizedByteArray();
        // GetObjectInternal expects the length in front of the record. It is written as a single
        // byte here, so the record has to stay small.
        Assert.Throws<InvalidDataException>(() => SerializeUtils.GetObjectInternal([(byte)record.Length, .. record]));
    }

    [Theory]
    // The full bonus, a reduced one, and none from the time limit on.
    [InlineData(500, 50, 6172)]
    [InlineData(1000, 20, 1205)]
    [InlineData(1500, 50, 0)]
    [InlineData(1501, 50, 0)]
    public void The_score_bonus_for_a_building_decreases_with_time(int frame, int percentage, long bonus)
    {
        var buildingBonus = new ScoreEventBonusSetting();
        // The tests count 50 frames per second: the bonus is full until frame 500 (10 s) and gone
        // from frame 1500 (30 s). 50 % of 12345 is 6172.5, rounded down. At frame 1000 a linear
        // fall would give 10 %, or 1234, but 1205 is expected, so the decrease must not be
        // simplified to that.
        buildingBonus.AddBuildingTypeBonus(ScoreEventCourseRank.C, VKBuildingType.Cannon, new() { constantSeconds = 10, limitSeconds = 30, percaentage = percentage });

        Assert.Equal(bonus, buildingBonus.CalculateBuildingBonusScore(ScoreEventCourseRank.C, 12345, [new(VKBuildingType.Cannon, frame)]));
        Assert.Equal(Math.Max(0, 1500 - frame), buildingBonus.GetBuildingRemainingTime(ScoreEventCourseRank.C, VKBuildingType.Cannon, frame));
    }

    [Fact]
    public void Large_scores_are_rounded_as_in_single_precision()
    {
        var buildingBonus = new ScoreEventBonusSetting();
        buildingBonus.AddBuildingTypeBonus(ScoreEventCourseRank.C, VKBuildingType.Cannon, new() { constantSeconds = 10, limitSeconds = 30, percaentage = 50 });
        // A float can't hold 16777219 (2^24 + 3) and rounds it to 16777220, half of which is
        // 8388610. Exact arithmetic would give 8388609.5, so changing the calculation to integers
        // or doubles would alter scores.
        Assert.Equal(8388610, buildingBonus.CalculateBuildingBonusScore(ScoreEventCourseRank.C, 16777219, [new(VKBuildingType.Cannon, 0)]));
    }

    /// <summary>
    /// 9999 / 1000 is rounded down to 9, and 99 is cut to the cap of 50. Stage 2 has no bonus in
    /// the setting, so it gives 0.
    /// </summary>
    [Theory]
    [InlineData(1, 9999, 9)]
    [InlineData(1, 99999, 50)]
    [InlineData(2, 99999, 0)]
    public void A_score_gives_points_up_to_a_cap(int stage, long score, long points) =>
        Assert.Equal(points, setting.GetBattleScoreBonus(ScoreEventCourseRank.B, stage, score));

    [Fact]
    public void Special_card_bonuses_count_the_best_cards_up_to_the_team_size()
    {
        var player = new Player { Id = 1, Field = new Field(), Resources = new UserResources(1), Teams = { new Team { MaxCards = 2 } } };
        AddCardTypes("tomrel", 7200101, 7200102);
        AddCardTypes("brasko", 7200201);
        AddCardTypes("pello", 7200301);
        // The third symbol has the lowest rate, so it drops out of a team of two cards.
        setting.AddSymbolBonus("pello", 0, 1);
        var run = new ScoreEventCourseResult(ScoreEventCourseRank.A, 0);
        run.SetStageResult(1, CreateStageResult([7200101, 7200301], [0, 0]));
        run.SetStageResult(2, CreateStageResult([7200102, 7200201], [2, 1]));
        run.SetStageResult(3, CreateStageResult([7200101], [1]));

        // Each symbol counts once, with its best card: 7200101 would give 10 %, more than the 5 %
        // of 7200201, but it shares its symbol with 7200102.
        Assert.Equal([(7200102, 2, 20), (7200201, 1, 5)], setting.GetEnableSpecialCardTypes(player, run).ConvertAll(card => (card.Card.Id, card.LimitBreakCount, card.Rate)));
        // The grade's points are raised by 15 % for nine stars, 25 % for special cards and 30 % for the course.
        Assert.Equal(1000 * (115 * 125 * 130 / 100) / 10000, setting.CalculateCourseEventPoint(player, new(ScoreEventGrade.S, 1000), run));
    }

    [Theory]
    [InlineData(104, 114)]
    [InlineData(105, 116)]
    public void Event_points_of_a_raid_map_are_rounded_half_up(int score, int points)
    {
        AddCardTypes("tomrel", 7200101);
        var player = new Player { Id = 1, Field = new Field(), Resources = new UserResources(1), Teams = { new Team { MaxCards = 2 } } };
        // The card adds 10 %: 104 becomes 114.4 and then 114, while 105 becomes 115.5 and then
        // 116.
        Assert.Equal(points, setting.CalculateRaidCampaignEventPoint(player, score, new() { [7200101] = 0 }, new RaidBossMapResult()));
    }

    /// <summary>
    /// The card table is static and isn't cleared by this class, and two tests use the same id, so
    /// existing cards are kept.
    /// </summary>
    private static void AddCardTypes(string symbol, params int[] ids) => Array.ForEach(ids, id =>
    {
        if (!Master<CardType>.Exists(id))
            Master<CardType>.Add(id, SampleCardType.Create(id, symbol: symbol));
    });

    /// <summary>Creates the result of a victory with three stars.</summary>
    private static ScoreEventStageResult CreateStageResult(int[] cards, int[] limitBreaks) => new(0, 3, 0, cards, limitBreaks, new long[cards.Length], [], 0);
}
