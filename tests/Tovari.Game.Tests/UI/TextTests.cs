/*
 * Checks the exact strings that UIUtils and NameUtils produce for durations, prices, gifts, story
 * lines, skill descriptions and ranks. The tests pass fixed input to static helpers and compare
 * the whole result, colour tags and Japanese units included, so a change in rounding, wording or
 * tag order fails here. Several results are often joined into one string, which lets one assertion
 * cover a row of cases in order. Gift descriptions and access times are the exceptions: the first
 * are compared with each other, the second depend on the current time.
 */
namespace Tovari;

public class TextTests
{
    /// <summary>
    /// Rounding up applies to seconds: 59:59.5 becomes a full hour and one millisecond becomes 1秒.
    /// Without seconds, 2:05 gives 2分, not 3分. One day and 59 minutes shows only 1日, because the
    /// second unit, hours, is zero; with days converted to hours, the same span has room for its
    /// minutes.
    /// </summary>
    [Theory]
    [InlineData("1.00:59:00", false, false, "1日")]
    [InlineData("1.00:59:00", false, true, "24時間59分")]
    [InlineData("00:59:59.5", true, false, "1時間")]
    [InlineData("00:00:00", true, false, "0秒")]
    [InlineData("00:00:00.001", true, false, "1秒")]
    [InlineData("00:02:05", true, false, "2分5秒")]
    [InlineData("00:02:05", false, false, "2分")]
    public void Remaining_time_is_rounded_up_and_has_at_most_two_units(string span, bool includeSeconds, bool isDaysConvertHours, string text)
        => Assert.Equal(text, UIUtils.RemainingTime(TimeSpan.Parse(span), includeSeconds: includeSeconds, isDaysConvertHours: isDaysConvertHours));

    [Fact]
    public void Battle_times_and_dates_are_formatted_for_display()
    {
        // Negative input gives a dash. Seconds are padded to two digits only once there are
        // minutes, so 9 stays 9秒 but 185 becomes 3分05秒.
        Assert.Equal("- 9秒 59秒 1分00秒 3分05秒", string.Join(' ', new[] { -1, 9, 59, 60, 185 }.Select(UIUtils.ToBattleTimeString)));
        // The input counts frames at 50 per second: 263 / 50 = 5.26, and 3275 / 50 = 65.5, shown
        // as 1分05秒50.
        Assert.Equal("- 0秒00 5秒26 1分05秒50 3分00秒00", string.Join(' ', new[] { -50, 0, 263, 3275, 9000 }.Select(UIUtils.ToBattleTimeFrameString)));
        // The short style keeps hours above 24 instead of showing a day, and an exact 25:10:00 is
        // expected as 25:11.
        Assert.Equal("25:11", UIUtils.RemainingTime(new TimeSpan(25, 10, 0), TimeLabelStyle.Short, includeSeconds: false));
        Assert.Equal("4/1(日) 9:05", UIUtils.RemainingTimeWithDayOfWeek(new DateTime(2018, 4, 1, 9, 5, 0), false));
    }

    /// <summary>
    /// The helper compares the timestamp with a clock read slightly later, so the age can only grow
    /// during the test. 50 and 61 seconds leave room for that on their side of the one-minute
    /// limit.
    /// </summary>
    [Theory]
    [InlineData(0, "今")]
    [InlineData(50, "今")]
    [InlineData(61, "1分前")]
    public void Access_within_the_last_minute_is_shown_as_now(int seconds, string text)
        => Assert.Equal(text, UIUtils.GetDisplayAccessDate(TimeService.UtcNow.AddSeconds(-seconds)));

    [Fact]
    public void A_price_is_red_when_the_player_cannot_pay_it()
    {
        var price = new Pair<ResourceType, int>(ResourceType.Gold, 300);
        Assert.Equal("d[-]300[-]", UIUtils.GetResourceAmountStringForBitMap(price, canAfford: true));
        Assert.Equal("d[d31631]300[-]", UIUtils.GetResourceAmountStringForBitMap(price, canAfford: false));
        // Here the colour tag comes before the d, so the prefix is coloured too; in the two cases
        // above only the number is.
        Assert.Equal("[404040]d300[-]", UIUtils.GetResourceAmountStringForBitMap(price, canAfford: true, canUpgrade: false));
        Assert.Equal("[fe700a]火属性[-]", UIUtils.ToElementLabel(CardElement.Fire));
        // Units change at 1024, and the magnitude decides, so -2048 becomes -2.00 KB. Plain bytes
        // have no decimals.
        Assert.Equal("512 B 1.50 KB -2.00 KB", string.Join(' ', new[] { 512, 1536, -2048 }.Select(UIUtils.BytesToString)));
    }

    [Fact]
    public void Gift_description_lists_only_the_remaining_contents()
    {
        var (present, rest) = (new ItemSet(), new ItemSet());
        present.AddResource(ResourcePlatformType.ANY, ResourceType.Gems, 5, 0, 0);
        // The name of this resource is constant. Some other names change when a test that runs at the same time loads the texts.
        Array.ForEach([present, rest], static it => it.AddResource(ResourcePlatformType.ANY, ResourceType.ScoreEventResource, 300, 0, 0));
        // Contents[0] is the gems entry, because it was added first. With nothing left of it, the
        // summary must equal that of a set that never had gems.
        present.Contents[0].Amount.CurrentAmount = 0;
        Assert.Equal(UIUtils.GetDescription(rest, isSummary: true), UIUtils.GetDescription(present, isSummary: true));
    }

    /// <summary>
    /// A closing mark such as 。 may not start a line, so the character before it moves down as
    /// well, and 「 may not end one. If no break is allowed, as in ーーーー, the line is cut at the full
    /// width. Empty lines are dropped. With ignoreBBCode, tags take no width and a trailing tag
    /// stays with its text. A width of 1 leaves the text whole.
    /// </summary>
    [Theory]
    [InlineData("あいうえお", 5, false, "あいうえお")]
    [InlineData("あいうえおか", 5, false, "あいうえお|か")]
    [InlineData("あいうえお。かき", 5, false, "あいうえ|お。かき")]
    [InlineData("あいうえ「かき", 5, false, "あいうえ|「かき")]
    [InlineData("A\n\nB", 5, false, "A|B")]
    [InlineData("ーーーー", 3, false, "ーーー|ー")]
    [InlineData("", 5, false, "")]
    [InlineData("[b]あい[/b]う", 3, true, "[b]あい[/b]う")]
    [InlineData("[b]あい[/b]うえ[-]", 3, true, "[b]あい[/b]う|え[-]")]
    [InlineData("あいう", 1, false, "あいう")]
    public void Japanese_lines_break_only_where_typesetting_rules_allow(string text, int width, bool ignoreBBCode, string lines)
        => Assert.Equal(lines, string.Join('|', UIUtils.ConvertJapaneseStoryTextList(text, width, ignoreBBCode)));

    /// <summary>
    /// 秒 divides by 50 and cuts the fraction: 490 gives 9秒, and two level-ups of 5 make it 500,
    /// hence 9(+1)秒. 500 grows to 510, which is still 10秒, so no increase and no highlight appear.
    /// 2.56 is stored as 655 / 256 = 2.558594, which 実数 cuts to 2.5. An unknown placeholder such as
    /// [Q] yields empty text.
    /// </summary>
    [Theory]
    [InlineData("abc[X:整数]def", "[1D1C19]abc[-][b20000]100[-][1D1C19]def[-]", "[1D1C19]abc100def")]
    [InlineData("[Y:秒]と[Y:秒]", "[1D1C19][-][b20000]10秒[-][1D1C19]と[-][b20000]10秒[-][1D1C19][-]",
        "[1D1C19][-][b20000]10(+4)秒[-][1D1C19]と[-][b20000]10(+4)秒[-][1D1C19]")]
    [InlineData("[B:秒]", "[1D1C19][-][b20000]9秒[-][1D1C19][-]", "[1D1C19][-][b20000]9(+1)秒[-][1D1C19]")]
    [InlineData("[C:秒]", "[1D1C19][-][b20000]10秒[-][1D1C19][-]", "[1D1C19]10秒")]
    [InlineData("[Z:実数]", "[1D1C19][-][b20000]2.5[-][1D1C19][-]", "[1D1C19]2.5")]
    [InlineData("[Z]", "[1D1C19][-][b20000]655(2.558594)[-][1D1C19][-]", "[1D1C19]655(2.558594)")]
    [InlineData("[A]を治す", "[1D1C19][-][b20000]毒[-][1D1C19]を治す[-]", "[1D1C19][-][b20000]毒[-][1D1C19]を治す")]
    [InlineData("[Q]", "[1D1C19][-][b20000][-][1D1C19][-]", "[1D1C19][-][b20000][-][1D1C19]")]
    public void Skill_description_contains_the_values_and_their_increase_after_two_levels(string flavor, string now, string growth)
    {
        // The three lists are parallel and must keep the same length and order. The name of the
        // ailment has no numeric value, so its entries in the other two are zero.
        var skill = new SkillType(SkillLogicType.Cure)
        {
            Flavor = flavor,
            Effects = ["100", "500", "2.56", nameof(AbnormalType.Poison), "490", "500"],
            EffectsToFixedPoint =
            [
                FixedPoint.Create(100), FixedPoint.Create(500), FixedPoint.CreateFromFloat(2.56f), FixedPoint.ZERO,
                FixedPoint.Create(490), FixedPoint.Create(500),
            ],
            LevelUpRates = [FixedPoint.ZERO, FixedPoint.Create(100), FixedPoint.ZERO, FixedPoint.ZERO, FixedPoint.Create(5), FixedPoint.Create(5)],
        };
        Assert.Equal(now, UIUtils.GetFlavor(skill, 1, null, ""));
        Assert.Equal(growth, UIUtils.GetCardAbilitySkillDiffFlavor("", 0, 1, 1, 2, null, null, skill));
    }

    [Fact]
    public void Ranks_and_classes_share_titles_and_pictures()
    {
        // Both arrays must stay in the same order, because the titles expected for them are
        // identical.
        RankType[] ranks = [RankType.Baron3, RankType.Baron1, RankType.Marquess2, RankType.Emperor];
        LeagueClass[] classes = [LeagueClass.Bronze3, LeagueClass.Bronze1, LeagueClass.Crystal2, LeagueClass.Champion];
        Assert.Equal("戦士Ⅲ 戦士Ⅰ 千騎長Ⅱ 大将軍", string.Join(' ', ranks.Select(NameUtils.ToDisplayNamewithNumber)));
        Assert.Equal("戦士Ⅲ 戦士Ⅰ 千騎長Ⅱ 大将軍", string.Join(' ', classes.Select(UIUtils.GetName)));
        Assert.Equal("icon_rank01 icon_rank01 icon_rank04 icon_rank06", string.Join(' ', classes.Select(UIUtils.GetClassSpriteName)));
        // The top class has no number, so its empty name leaves a trailing space in the joined
        // text.
        Assert.Equal("icon_rank_num03 icon_rank_num01 icon_rank_num02 ", string.Join(' ', classes.Select(UIUtils.GetClassSpriteNum)));
        Assert.Equal(("icon_rank06", ""), (UIUtils.GetRankSpriteName(RankType.Emperor), UIUtils.GetRankSpriteNum(RankType.Emperor)));
        // A value without a title falls back to its number.
        Assert.Equal("2", UIUtils.GetName((LeagueClass)2));
    }
}
