/*
 * Checks whether a gacha step can be listed and drawn, what it costs and which error is reported,
 * along with guaranteed cards, the order of the lineup and the purchase limit of gem packs. The
 * constructor sets up a player who installed the game two days before a fixed time and a gacha
 * that is open nine days either way. Most tests change the shared step or gacha and then call
 * Check, which builds a new checker from them. The session and the clock outlive a test, so
 * Dispose resets them.
 */
namespace Tovari;

/// <summary>
/// xUnit doesn't run tests of one collection in parallel, which matters because these replace the
/// current session state.
/// </summary>
[Collection("Shared state")]
public sealed class GachaPlayableCheckerTests : IDisposable
{
    private static readonly DateTime now = new(2026, 5, 10, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Field initializers run before the constructor body, so the clock exists when the constructor
    /// reads TimeService.UtcToday.
    /// </summary>
    private readonly TestClock clock = new(now);
    /// <summary>
    /// The price is odd to show how halving rounds: 301 becomes 150.
    /// </summary>
    private readonly GachaPriceSetting step = new() { Id = 1, Resource = ResourceType.Gems, DefaultPrice = 301, Played = new() { IsCurrentStep = true } };
    private readonly GachaBaseSetting gacha;

    public GachaPlayableCheckerTests()
    {
        SessionState.Current.Player = new Player { Resources = new UserResources(1) };
        (SessionState.Current.InstallTime, SessionState.Current.InstallDate) = (now.AddDays(-2), TimeService.UtcToday.AddDays(-2));
        // Holds the same step object as the field, so changes to the step also reach the gacha.
        gacha = new() { StartTimestamp = now.AddDays(-9), EndTimestamp = now.AddDays(9), PriceSettings = { [1] = step } };
    }

    public void Dispose()
    {
        clock.Dispose();
        SessionState.Use(null);
    }

    [Fact]
    public void A_guaranteed_draw_accepts_only_the_specified_rarities_and_branches()
    {
        var rule = new GachaRateUpSetting { Rarities = [CardRarity.SR, CardRarity.SSR], Branches = [CardBranch.Archer] };
        Assert.Equal([false, true, true], new[] { CardRarity.R, CardRarity.SR, CardRarity.SSR }.Select(rule.IsCommitment));
        Assert.Equal((true, true), (rule.HasRarityCondition, rule.HasNotRarityCondition));
        // A card must meet both conditions: the second fails by its branch, the third by its
        // rarity.
        Assert.Equal([true, false, false],
            new[] { (CardRarity.SSR, CardBranch.Archer), (CardRarity.SSR, CardBranch.Soldier), (CardRarity.R, CardBranch.Archer) }.Select(card => rule.IsCommitment(CreateCard(card))));
        // A rule without rarities and branches accepts even a card of rarity C.
        Assert.True(new GachaRateUpSetting().IsCommitment(CreateCard((CardRarity.C, CardBranch.Soldier))));
    }

    [Fact]
    public void The_first_draw_costs_half_and_free_gems_cannot_replace_purchased_ones()
    {
        var gems = Player.Instance!.Resources.Gems!;
        gems.SetAmount(200);
        step.IsFirstTimePriceDown = true;
        Assert.Equal((150, true), (Check().Price, Check().CanPlay));
        // Gems from SetAmount don't count as purchased, so none can be used here.
        step.IsLimitedPurchaseGems = true;
        Assert.True(Check().CanNotPlayShortageResource);
        step.IsLimitedPurchaseGems = false;
        Check().Pay();
        // Once a play is recorded, the price returns to 301, more than the 50 gems left after
        // paying 150.
        step.Played = new() { IsCurrentStep = true, IsPlayed = true, LastPlayedTime = now };
        Assert.Equal((50, 301, false), (gems.Amount, Check().Price, Check().CanPlay));
    }

    [Fact]
    public void Draws_limited_to_purchased_gems_do_not_spend_free_gems()
    {
        var gems = Player.Instance!.Resources.Gems!;
        // The 500 free gems would cover the price of 301, so a wrong deduction would show. The
        // purchased ones go from 400 to 99.
        gems.AddForFree(500, ResourceChangeReason.UNKNOWN);
        gems.AddForPurchased(ResourcePlatformType.IOS, 400, 120, 100, ResourceChangeReason.PURCHASE_GEMS);
        gems.SetResourcePlatformType(ResourcePlatformType.IOS);
        step.IsLimitedPurchaseGems = true;
        Check().Pay();
        Assert.Equal((500, 99), (gems.FreeAmount, gems.PurchaseAmount));
    }

    [Fact]
    public void Gachas_are_listed_by_priority_and_then_newest_first()
    {
        var lineup = new GachaLineup();
        foreach (var (id, priority) in new[] { (1, 5), (2, 9), (3, 5) })
            lineup.BaseSettings[id] = new() { Id = id, Priority = priority, StartTimestamp = gacha.StartTimestamp, EndTimestamp = gacha.EndTimestamp, PriceSettings = { [1] = step } };
        // Has the highest priority but starts a second from now, so it must be missing from the
        // list.
        lineup.BaseSettings[4] = new() { Id = 4, Priority = 10, StartTimestamp = now.AddSeconds(1), EndTimestamp = gacha.EndTimestamp, PriceSettings = { [1] = step } };
        // Gachas 1 and 3 have equal priorities and dates, so the higher Id decides.
        Assert.Equal([2, 3, 1], lineup.GetBaseSettingsByPriority().Select(static gacha => gacha.Id));
    }

    /// <summary>
    /// A limit of 0 means that purchases are unlimited.
    /// </summary>
    [Theory]
    [InlineData(0, 99, true)]
    [InlineData(2, 1, true)]
    [InlineData(2, 2, false)]
    public void The_number_of_gem_pack_purchases_can_be_limited(int limit, int bought, bool isLeft) =>
        Assert.Equal(isLeft, new PurchaseItemBaseSetting { LimitCount = limit, PurchasedCount = bought }.HasRemainingPurchaseCount);

    /// <summary>
    /// With ResourceType.Time, the price is a wait in minutes: 1440 is a full day. The gacha stays
    /// listed during the wait, and Pay returns null as no resource is spent.
    /// </summary>
    [Theory]
    [InlineData(1439, false)]
    [InlineData(1440, true)]
    public void A_free_draw_is_available_again_after_its_waiting_time(int minutes, bool canPlay)
    {
        (step.Resource, step.DefaultPrice, step.IsFirstTimePriceDown) = (ResourceType.Time, 1440, true);
        step.Played = new() { IsCurrentStep = true, IsPlayed = true, LastPlayedTime = now.AddMinutes(-minutes) };
        Assert.Equal((true, canPlay), (Check().CanLineup, Check().CanPlay));
        Assert.Null(Check().Pay());
    }

    /// <summary>
    /// Without the daily limit, the guarantee holds even after a draw on the same day.
    /// </summary>
    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(true, 0, false)]
    [InlineData(true, -1, true)]
    public void A_daily_guarantee_applies_only_to_the_first_draw_of_the_day(bool isDaily, int lastDay, bool isGuaranteed)
    {
        step.IsCommitDaily = isDaily;
        step.Played = new() { IsCurrentStep = true, IsPlayed = true, LastPlayedTime = now.AddDays(lastDay) };
        Assert.Equal(isGuaranteed, Check().IsEnableCommitment);
    }

    /// <summary>
    /// Installation was exactly 48 hours ago, and a limit of 48 still includes that moment. Days
    /// count from the installation day as the first, so today is day 3 and a limit of 2 is over. A
    /// 0 turns a limit off.
    /// </summary>
    [Theory]
    [InlineData(3, 0, true)]
    [InlineData(2, 0, false)]
    [InlineData(0, 49, true)]
    [InlineData(0, 48, true)]
    [InlineData(0, 47, false)]
    public void Beginner_draws_are_listed_only_for_a_limited_time_after_installation(int days, int hours, bool canLineup)
    {
        (step.IsLimitedBeginnerDays, step.LimitedBeginnerDays) = (days > 0, days);
        (step.IsLimitedStartedHours, step.LimitedStartedHours) = (hours > 0, hours);
        Assert.Equal(canLineup, Check().CanLineup);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(99, 24)]
    public void The_remaining_beginner_time_ends_with_the_gacha_at_the_latest(int hoursToEnd, int hoursLeft)
    {
        // Of the 72 hours, 48 have passed and 24 remain, unless the gacha ends sooner.
        gacha.EndTimestamp = now.AddHours(hoursToEnd);
        (step.IsLimitedStartedHours, step.LimitedStartedHours) = (true, 72);
        Assert.Equal(TimeSpan.FromHours(hoursLeft), Check().RemainingTimeAtLimitedStartedHours);
    }

    [Fact]
    public void Only_the_first_reason_against_a_draw_is_reported()
    {
        // The end is exclusive, so a gacha that ends now is already closed. The player also lacks
        // gems, but the closed period is reported first.
        gacha.EndTimestamp = now;
        Assert.Equal("現在開催されていないガチャです。", GetError());
        gacha.EndTimestamp = now.AddDays(9);
        Assert.EndsWith("が不足しています。", GetError());
        // The gems are still missing, so this check must come before the one for the price.
        step.IsLimitedOnceUser = step.Played.IsPlayed = true;
        Assert.Equal("1人1回限定です。", GetError());

        string GetError() => Assert.Throws<VokCommonException>(Check().Check).Message;
    }

    private static CardType CreateCard((CardRarity Rarity, CardBranch Branch) card)
        => SampleTable.Create(builder => CardType.CreateCardType(builder, id: 1, rarity: card.Rarity, branch: card.Branch));

    private GachaPlayableChecker Check() => new(gacha, step);
}
