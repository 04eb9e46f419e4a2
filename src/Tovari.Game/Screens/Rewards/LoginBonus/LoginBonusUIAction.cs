/*
 * Shows the seven-day block of a login bonus that contains the player's current day. The action
 * sets the title when it is constructed; performing it creates the window and only then hands the
 * result to the component inside. That component works out the block's first day, has each day
 * element fill itself, and writes the texts about today's and tomorrow's prizes.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the login bonuses of seven days, and which of them the player has received.</summary>
public class LoginBonusUIAction : GUISharedViewAction<LoginBonusUIView>
{
    private readonly LoginBonusResult loginBonusResult;

    public LoginBonusUIAction(LoginBonusResult loginBonusResult)
    {
        this.loginBonusResult = loginBonusResult;
        View.WindowTitle = string.IsNullOrEmpty(loginBonusResult.Campaign.Title) ? "ログインボーナス" : loginBonusResult.Campaign.Title;
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.RootObject!.GetComponentInChildren<LoginBonusUIViewComponent>()!.Initialize(loginBonusResult);
    }
}

public class LoginBonusUIView : GUIPopupView
{
    public LoginBonusUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.LOGINBONUS);
    }
}

public class LoginBonusUIViewComponent : Component
{
    private const int LOGIN_BONUS_ELEMENT_COUNT = 7;

    [TemplateField] private LoginBonusElementUIViewComponent[] loginBonusElementUIViewComponents = [];
    [TemplateField] private Label hintLabel;
    [TemplateField] private Label notificationLabel;

    public void Initialize(LoginBonusResult loginBonusResult)
    {
        var (campaign, today) = (loginBonusResult.Campaign, loginBonusResult.TotalDayCount);
        // Steps back to the first day of the current block: day 7 gives 7 - 6 = 1, and day 10
        // gives 10 - 2 = 8, so days 8 to 14 are shown.
        var first = today - (today - 1) % LOGIN_BONUS_ELEMENT_COUNT;
        // The array's length must match the constant, or successive blocks would overlap or leave
        // gaps.
        for (var i = 0; i < loginBonusElementUIViewComponents.Length; i++)
            loginBonusElementUIViewComponents[i].Initialize(loginBonusResult, first + i);
        hintLabel.Text = $"ログイン{today}日目！";
        if (campaign.GetDisplayedPrize(today) is { } prize)
            hintLabel.Text += $"{prize.Data.ProductName}{UIUtils.ToCount(prize.Amount.InitializeAmount)}獲得！";
        if (HasPrizeTomorrow(campaign, today) && campaign.GetDisplayedPrize(today + 1) is { } next)
            hintLabel.Text += $"\n明日は{next.Data.ProductName}{UIUtils.ToCount(next.Amount.InitializeAmount)}が獲得できます。";
        notificationLabel.Text = "※報酬は伝書箱に送られます";
    }

    /// <summary>
    /// Returns whether to announce tomorrow's prize. False on day <see cref="LoginBonusCampaign.DayCount"/> of the campaign, even if the campaign
    /// continues.
    /// </summary>
    private static bool HasPrizeTomorrow(LoginBonusCampaign campaign, int today)
    {
        var now = TimeService.GetCurrentServerTime();
        var isLastDay = campaign.IsEnable(now) && campaign.IsEnded(now.AddDays(1));
        // A special campaign also needs a prize for the next day: with 10 prizes, day 10 announces
        // nothing, because 10 >= 11 is false.
        return !isLastDay && (!campaign.IsSpecial || campaign.Prizes.Count >= today + 1) && campaign.GetDayNumber(now) != campaign.DayCount;
    }
}
