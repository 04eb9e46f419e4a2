/*
 * Covers how a login bonus campaign turns a time into a day number and a day number into a prize,
 * and how campaigns are sorted. Times are passed as arguments, so no clock is replaced.
 */
namespace Tovari;

public class LoginBonusTests
{
    private static readonly DateTime start = new(2030, 1, 1, 5, 0, 0, DateTimeKind.Utc);

    [Theory]
    [InlineData(-1, -1)]
    [InlineData(0, 1)]
    [InlineData(24 * 60 - 1, 1)]
    [InlineData(24 * 60, 2)]
    [InlineData(7 * 24 * 60 - 1, 7)]
    [InlineData(7 * 24 * 60, -1)]
    public void Login_bonus_days_are_counted_from_the_exact_start_time(int minutes, int day)
    {
        var special = LoginBonusCampaign.CreateSpecial(1, "", "", start, 7, 0, LoginBonusUIType.Normal);
        // In the last case (8 January, 05:00) this end date is still almost 19 hours away, so
        // reaching it isn't what ends the campaign there.
        var normal = LoginBonusCampaign.CreateNormal(2, "", "", start, new DateTime(2030, 1, 8, 23, 59, 0), 7, 0, LoginBonusUIType.Normal);
        Assert.Equal((day, day), (special.GetDayNumber(start.AddMinutes(minutes)), normal.GetDayNumber(start.AddMinutes(minutes))));
    }

    [Theory]
    [InlineData(true, 2, 20)]
    [InlineData(true, 9, null)]
    [InlineData(false, 9, 20)]
    [InlineData(false, 3, null)]
    [InlineData(false, -1, null)]
    public void Only_normal_campaigns_repeat_their_prizes(bool isSpecial, int day, int? gems)
    {
        var campaign = new LoginBonusCampaign { DayCount = 7, IsSpecial = isSpecial };
        // In a normal campaign day 9 wraps to 9 - 7 = 2 and finds this prize, while -1 must not
        // wrap.
        campaign.AddPrize(2, ItemSet.CreateByFreeGems(20));
        Assert.Equal(gems, campaign.GetDisplayedPrize(day)?.Amount.InitializeAmount);
        Assert.Throws<ArgumentException>(() => campaign.AddPrize(8, ItemSet.CreateEmpty()));
    }

    [Fact]
    public void Campaigns_are_sorted_by_priority_and_then_by_id()
    {
        // Id 1 has the default priority 0, so it comes last in spite of its lowest id.
        LoginBonusCampaign[] campaigns = [new() { Id = 1 }, new() { Id = 4, Priority = 5 }, new() { Id = 3, Priority = 5 }];
        Assert.Equal([3, 4, 1], campaigns.Order(new LoginBonusCampaignSorter()).Select(static campaign => campaign.Id));
    }
}
