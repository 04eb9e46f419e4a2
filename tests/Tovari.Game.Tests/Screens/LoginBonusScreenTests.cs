/*
 * Checks the login bonus popup by building campaigns in memory and reading what a performed UI
 * action puts on the screen. Both tests take the same path: create a campaign, add its prizes,
 * perform a LoginBonusUIAction, step the game briefly, then search the components below the view's
 * root object. The prizes have to be in the campaign before the action is performed.
 */
namespace Tovari;

/// <summary>Tests how login bonuses are displayed.</summary>
[Collection("Shared state")]
public sealed class LoginBonusScreenTests : OnlineTest
{
    [Theory]
    [InlineData(false, 4, true)]
    [InlineData(false, 5, false)]
    [InlineData(true, 6, true)]
    [InlineData(true, 7, false)]
    public void Login_bonus_announces_no_reward_for_the_day_after_the_campaign(bool isSpecial, int day, bool isAnnounced)
    {
        // Moves the start back so that today is the given campaign day, counted from 1: for day 4
        // the campaign began three days ago.
        var start = TimeService.GetCurrentServerTime().Date.AddDays(1 - day);
        var campaign = isSpecial
            ? LoginBonusCampaign.CreateSpecial(1, "", "", start, 7, 0, LoginBonusUIType.Normal)
            : LoginBonusCampaign.CreateNormal(1, "", "", start, start.AddDays(5), 7, 0, LoginBonusUIType.Normal);
        // All days get a prize, so on day 5 the normal campaign still has one for the next bonus;
        // only its end, five days after the start, rules the announcement out.
        for (var prizeDay = 1; prizeDay <= campaign.DayCount; prizeDay++)
            campaign.AddPrize(prizeDay, ItemSet.CreateByFreeGems(10));
        // The player has missed a day, so his bonus is one day behind the campaign.
        var bonusAction = new LoginBonusUIAction(new(campaign, day - 1, LoginBonusUIType.Normal, null));
        bonusAction.Perform();
        Step(0.1f);
        Assert.Equal(isAnnounced, bonusAction.View.RootObject!.GetComponentsInChildren<Label>().Any(static label => label.Text?.Contains("明日は") == true));
    }

    [Fact]
    public void Only_cards_are_shown_with_their_branch_and_evolution()
    {
        var campaign = LoginBonusCampaign.CreateSpecial(1, "", "", TimeService.GetCurrentServerTime().Date, 7, 0, LoginBonusUIType.Normal);
        campaign.AddPrize(1, ItemSet.CreateByFreeGems(10));
        campaign.AddPrize(2, ItemSet.CreateByCardType(Player.INITIAL_CARD_ID, 0, 0, 1));
        campaign.AddPrize(3, ItemSet.CreateByFreeGems(10));
        var bonusAction = new LoginBonusUIAction(new(campaign, 1, LoginBonusUIType.Normal, null));
        bonusAction.Perform();
        Step(0.1f);

        var card = Master<CardType>.Get(Player.INITIAL_CARD_ID);
        // The sequences must match in order and length, so a branch or evolution picture on either
        // gem prize would fail the test too.
        Assert.Equal(
            [UIUtils.ToBranchEmblemSpriteName(card), UIUtils.ToEvolutionLevelSmallSpriteName(card)],
            bonusAction.View.RootObject!.GetComponentsInChildren<SpriteWidget>().Select(static picture => picture.SpriteName)
                .Where(static name => name?.StartsWith("card_", StringComparison.Ordinal) == true));
    }
}
