/*
 * Opens a popup with the player's result in one league group and lets him collect the prize. Both
 * static methods load the group by its id through LeagueDataGetter and then perform the action;
 * the one for the last group also announces a change of class. OnPerform creates the view and then
 * fills it. Action and view read the same member entry, whose PrizeItemSet decides whether a prize
 * can still be collected.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's result in a league group, and his prize.</summary>
public class LeagueResultPopupAction : GUISharedViewAction<LeagueResultPopupView>
{
    private readonly bool isCurrentLeague;
    private readonly long matchingUserId;
    private readonly LeagueMatching matching;
    private readonly LeagueMatchingUser matchingUser;
    private readonly Action<bool>? receivedItemSetCallback;

    /// <param name="matchingUserId">Id of the league group, not of a user.</param>
    /// <param name="isCurrent">Whether the result is that of the last group, not one from the history. Selects the title.</param>
    /// <param name="callback">Called with true after the player has received the prize.</param>
    public LeagueResultPopupAction(LeagueCurrentData currentData, long matchingUserId, LeagueMatching matching, bool isCurrent, Action<bool>? callback)
    {
        (this.matchingUserId, this.matching, isCurrentLeague, receivedItemSetCallback) = (matchingUserId, matching, isCurrent, callback);
        matchingUser = matching.Users[Player.Id];
        // A null set compares as not equal to false, so a missing prize disables the button just
        // as an empty one does.
        Properties.Add(Button("ReceivePrizeButton", ReceivePrize, matchingUser.PrizeItemSet?.IsEmpty() == false));
        OnClick("RankingButton", () => new LeagueRankingPopupAction(currentData, matching).Perform());
    }

    public static void CreateAndPerform(LeagueCurrentData currentData, long matchingUserId, Action<bool>? callback)
        => LeagueDataGetter.Instance.GetHistoryMatching(matchingUserId, matching =>
        {
            new LeagueResultPopupAction(currentData, matchingUserId, matching, isCurrent: true, callback).Perform();
            var (seen, currentClass) = (LeagueFirstViewManager.Instance, currentData.LeagueUser.LeagueClass);
            // Any difference counts, whether the class rose or fell. The old class goes to the
            // popup before it is overwritten, and saving the new one keeps the same change from
            // being announced again.
            if (seen.Data.LastViewClass == currentClass)
                return;
            new LeagueClassChangePopupAction(seen.Data.LastViewClass, currentClass, null).Perform();
            seen.Data.LastViewClass = currentClass;
            seen.Save();
        });

    /// <summary>
    /// The current data is loaded first because the ranking popup needs it. No class change is
    /// announced for a group from the history.
    /// </summary>
    public static void CreateAndPerformForHistory(long matchingUserId, Action<bool>? callback)
        => LeagueDataGetter.Instance.GetCurrentData(data => LeagueDataGetter.Instance.GetHistoryMatching(matchingUserId,
            matching => new LeagueResultPopupAction(data, matchingUserId, matching, isCurrent: false, callback).Perform()));

    protected override void OnPerform(SceneObject? sender)
    {
        View.WindowTitle = UIStrings.Get(isCurrentLeague ? "LEAGUE_RESULT" : "LEAGUE_RESULT_HISTORY");
        View.Create();
        // Comes after Create, because Initialize searches the view's RootObject for widgets.
        View.Initialize(matching);
    }

    /// <summary>
    /// If the answer is false, the popup stays open and the callback is not called.
    /// </summary>
    private void ReceivePrize() => GameLogicComponent.WhenAnswered(GameLogicComponent.ExecuteLeagueService(new ReceiveLeaguePrizeCommand(matchingUserId)), isReceived =>
    {
        if (!isReceived)
            return;
        ItemSetUIAction.ReceiveItemSet(View.RootObject, matchingUser.PrizeItemSet!, null, isForceEmpty: true, silent: false);
        // Must follow ReceiveItemSet: the set still held the prize when the button was pressed,
        // and the value passed on tells whether it is empty now.
        receivedItemSetCallback?.Invoke(matchingUser.PrizeItemSet!.IsEmpty());
        View.Close();
    });
}

public class LeagueResultPopupView : GUIPopupView
{
    public LeagueResultPopupView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.LEAGUE_RESULT);
    }

    /// <summary>
    /// The member's LeagueRate counts as the rate before this result. A rate of 1200 with a change
    /// of -15 shows "1200→" and "1185". Without a prize, ReceivedInfo takes the place of the button
    /// and the grid stays unfilled.
    /// </summary>
    public void Initialize(LeagueMatching matching)
    {
        var own = matching.Users[Player.Id];
        var (user, hasPrize) = (own.LeagueUser, own.PrizeItemSet?.IsEmpty() == false);
        UpdateProperties([
            .. LeagueMainUIView.GetResultViewInfos(matching, own, user.LeagueRate),
            Text("MyPointLabel", UIUtils.ToAmount(own.Point)),
            Visible("ReceivedInfo", !hasPrize),
            Picture("CurrentClassIcon", UIUtils.GetClassSpriteName(user.LeagueClass)),
            Picture("CurrentClassNumIcon", UIUtils.GetClassSpriteNum(user.LeagueClass)),
            Text("BeforeRateLabel", user.LeagueRate + "→"),
            Text("AfterRateLabel", (user.LeagueRate + own.ChangeLeagueRate).ToString()),
        ]);
        RootObject!.GetComponentInNamedChild<VKUIButtonComponent>("ReceivePrizeButton", includeInactive: true)!.SceneObject.SetActive(hasPrize);
        if (hasPrize)
            ShowPrize(RootObject!.GetComponentInNamedChild<Grid>("PrizeGrid", includeInactive: true)!, own.PrizeItemSet!);
    }

    private static void ShowPrize(Grid grid, ItemSet prize)
    {
        // Contents of other kinds, or with an amount of 0 or less, get no square.
        foreach (var content in prize.Contents.Where(static content => content is { Amount.InitializeAmount: > 0, Data: ItemSet.CardData or ItemSet.ItemData or ItemSet.ResourceData }))
        {
            var amount = content.Amount.InitializeAmount;
            // Cards carry no count. Items show theirs even when it is 1, unlike resources.
            var square = UIUtils.AddCardBoxElement(grid, content.CreateBoxElem(), content.Data is ItemSet.CardData ? "" : UIUtils.ToCount(amount), Color.White);
            // A single unit of a resource needs no number.
            if (amount == 1 && content.Data is ItemSet.ResourceData)
                square.GetComponentInChildren<SquareCardComponent>()!.Label?.SceneObject.SetActive(false);
        }
        UIUtils.ArrangeInRow(grid);
    }
}
