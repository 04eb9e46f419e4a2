/*
 * Checks calculation rules of single master records at their limits, each with a small record or
 * plain numbers, so no shared master table has to be filled.
 */
namespace Tovari;

public class MasterRuleTests
{
    /// <summary>
    /// The type is combined by XOR with the shifted parameters. The shifts depend on the type:
    /// TeamCard uses 8, 15 and 22, but 2624515 is 3 ^ (12 &lt;&lt; 8) ^ (5 &lt;&lt; 19).
    /// </summary>
    [Theory]
    [InlineData(QuestConditionType.LoseBattle, new int[0], 8)]
    [InlineData(QuestConditionType.CardLevel, new[] { 5 }, 11 ^ (5 << 8))]
    [InlineData(QuestConditionType.MapTypeLevel, new[] { 12, 5 }, 2624515)]
    [InlineData(QuestConditionType.TeamCard, new[] { 1, 2, 3 }, 17 ^ (1 << 8) ^ (2 << 15) ^ (3 << 22))]
    public void Quest_counter_keys_combine_type_and_parameters(QuestConditionType type, int[] parameters, int key) =>
        Assert.Equal(key, QuestConditionMaster.CalculateConditionId(type, parameters));

    /// <summary>
    /// The remaining count is 5 minus count, but not below 0, so 9 gives 0. Placeholder {1} is the
    /// level, and PlayTime passes the rest through the time formatter.
    /// </summary>
    [Theory]
    [InlineData(QuestConditionType.WinBattle, "あと{0}勝", 2, "あと3勝")]
    [InlineData(QuestConditionType.WinBattle, "あと{0}勝", 9, "あと0勝")]
    [InlineData(QuestConditionType.WinBattle, "レベル{1}をあと{0}枚", 1, "レベル7をあと4枚")]
    [InlineData(QuestConditionType.PlayTime, "あと{0}", 1, "あと4s")]
    [InlineData(QuestConditionType.WinBattle, null, 1, "")]
    public void Quest_texts_show_the_remaining_count(QuestConditionType type, string? flavor, int count, string expected)
    {
        var master = SampleTable.Create(builder => QuestConditionMaster.CreateQuestConditionMaster(
            builder, conditionType: type, completeCount: 5, flavorText: flavor == null ? default : builder.CreateString(flavor), level: 7));
        Assert.Equal(expected, master.FormatFlavorText(count, time => $"{time.TotalSeconds}s"));
    }

    /// <summary>
    /// The distance is squared and has 256 raw units per whole, so the limits 2 and 4 become 4 *
    /// 256 = 1024 and 16 * 256 = 4096.
    /// </summary>
    [Theory]
    [InlineData(2, 4, 1023, false)]
    [InlineData(2, 4, 1024, true)]
    [InlineData(2, 4, 4096, true)]
    [InlineData(2, 4, 4097, false)]
    [InlineData(0, 4, 0, true)]
    public void Both_limits_of_a_range_are_in_range(int min, int max, int rawSqrDistance, bool expected)
    {
        var defence = SampleTable.Create(builder => DefenceBuildingMaster.CreateDefenceBuildingMaster(builder, maxRange: max, minRange: min));
        Assert.Equal(expected, defence.IsInRange(FixedPoint.CreateFromRaw(rawSqrDistance)));
    }

    /// <summary>
    /// 3600 / 300 is 12 seconds. At 2,000,000 per hour the result is about 0.46 raw units, which
    /// must become 1 and not 0.
    /// </summary>
    [Theory]
    [InlineData(300, 12 * 256)]
    [InlineData(2_000_000, 1)]
    public void Production_time_per_unit_is_never_zero(int perHour, int rawSeconds) =>
        Assert.Equal(rawSeconds, ResourceProduceBuildingMaster.GetSecondsPerResource(perHour).GetRaw());
}
