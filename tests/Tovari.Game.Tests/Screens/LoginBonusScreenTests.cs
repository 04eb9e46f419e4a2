namespace Tovari;

/// <summary>Tests what the login bonus promises for the next day.</summary>
[Collection("Clock")]
public sealed class LoginBonusScreenTests : OnlineTest
{
    [Theory]
    [InlineData(false, 4, true)]
    [InlineData(false, 5, false)]
    [InlineData(true, 6, true)]
    [InlineData(true, 7, false)]
    public void Login_bonus_announces_no_reward_for_the_day_after_the_campaign(bool isSpecial, int day, bool isPromised)
    {
        var start = TimeService.GetCurrentServerTime().Date.AddDays(1 - day);
        var campaign = isSpecial
            ? LoginBonusCampaign.CreateSpecial(1, "", "", start, 7, 0, LoginBonusUIType.Normal)
            : LoginBonusCampaign.CreateNormal(1, "", "", start, start.AddDays(5), 7, 0, LoginBonusUIType.Normal);
        for (var prize = 1; prize <= campaign.DayCount; prize++)
            campaign.AddPrize(prize, ItemSet.CreateByFreeGems(10));
        // The player has missed a day.
        var week = new LoginBonusUIAction(new(campaign, day - 1, LoginBonusUIType.Normal, null));
        week.Perform();
        Step(0.1f);
        Assert.Equal(isPromised, week.View.RootObject!.GetComponentsInChildren<Label>().Any(static label => label.Text?.Contains("明日は") == true));
    }
}
