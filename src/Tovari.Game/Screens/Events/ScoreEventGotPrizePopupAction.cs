/*
 * Tells the player about prizes reached with event points, one window at a time. ShowAll takes a
 * prize from the player's NeedPopupPrizes queue and opens a window whose close handler calls
 * ShowAll again, until the queue is empty. CreateAndPerform delays each window while a loading
 * indicator is active. The constructor puts both prizes into the view before Perform, because
 * OnCreated reads them.
 */
namespace Tovari;

/// <summary>Shows a prize that the player has won with his points, and the next one.</summary>
public class ScoreEventGotPrizePopupAction : GUISharedViewAction<ScoreEventGotPrizePopupView>
{
    public ScoreEventGotPrizePopupAction(IEventPlayer eventPlayer, KeyValuePair<long, List<ItemSet>> gotPrizeInfo, Action? onClose)
    {
        (View.GotPrizeInfo, View.NextPrizeInfo) = (new(gotPrizeInfo.Key, gotPrizeInfo.Value), eventPlayer.GetNextTotalScoreReward(gotPrizeInfo.Key));
        OnClick("CloseButton", View.Close);
        if (onClose != null)
            View.CloseObservers += onClose;
    }

    /// <summary>Opens the window as soon as no loading indicator is active.</summary>
    public static void CreateAndPerform(IEventPlayer eventPlayer, KeyValuePair<long, List<ItemSet>> gotPrizeInfo, Action? onClose) =>
        Tovari.GameLogicComponent.Instance!.StartCoroutine(SessionRoutines.WaitUntil(
            static () => !Loader.IsActiveEffect, () => new ScoreEventGotPrizePopupAction(eventPlayer, gotPrizeInfo, onClose).Perform()));

    /// <summary>Shows all pending prizes one after the other, and then calls the handler.</summary>
    public static void ShowAll(IEventPlayer eventPlayer, Action? onClosed)
    {
        // This ends the chain, and with nothing pending it calls the handler at once without a
        // window. With two prizes, ShowAll runs three times, and the third call reaches this
        // branch.
        if (eventPlayer.NeedPopupPrizes.IsEmpty)
            onClosed?.Invoke();
        else
        {
            // Dequeue runs before the window starts to wait, so the prize has left the queue when
            // the close handler calls ShowAll. Merely peeking would show the same prize forever.
            CreateAndPerform(eventPlayer, eventPlayer.NeedPopupPrizes.Dequeue(), () => ShowAll(eventPlayer, onClosed));
            // Must follow Dequeue, so that the save is requested with the shortened queue.
            Tovari.GameLogicComponent.Instance!.SaveSoon();
        }
    }
}

public class ScoreEventGotPrizePopupView : GUIPopupView
{
    public ScoreEventGotPrizePopupView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = "イベントポイント達成報酬獲得";
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_GOT_PRIZE_POPUP);
    }

    /// <summary>The prize that the player has won, with the points that it required.</summary>
    public Pair<long, List<ItemSet>> GotPrizeInfo { get; set; }

    /// <summary>The next prize, or null after the last one.</summary>
    public Pair<long, List<ItemSet>>? NextPrizeInfo { get; set; }

    internal override bool IsInformationOnly => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Only the first content of the first item set is shown, so a prize needs at least one of
        // each. The format groups digits, as in 12,000 for 12000 where the culture uses commas,
        // and would print nothing for 0.
        SetPrize(1, $"累計{GotPrizeInfo.t1:#,###}ptを達成しました", GotPrizeInfo.t2[0]);
        if (NextPrizeInfo is { } next)
            SetPrize(2, $"次は{next.t1:#,###}pt達成で以下の報酬が獲得できます", next.t2[0]);
        UpdateProperties([
            Visible("separator", NextPrizeInfo != null),
            Visible("NextPrizeArea", NextPrizeInfo != null),
        ]);
        SoundManager.PlayCommonSE(SEClips.EventPrizePopupJingle);
        SoundManager.PlayCommonSE(SEClips.EventPrizePopupSE);
    }

    private void SetPrize(int number, string message, ItemSet itemSet)
    {
        var content = itemSet.Contents[0];
        UpdateProperties([
            Text("Message_" + number, message),
            Text("ItemName_" + number, content.Data.GetDisplayName(false)),
            Text("ItemCount_" + number, UIUtils.ToCount(content.Amount.InitializeAmount)),
        ]);
        // The template has one icon for cards and one for other items. The two conditions are
        // opposites, so one icon is switched on and the other off.
        SetRewardIcon("Reward_Card_" + number, content, content.Data is ItemSet.CardData);
        SetRewardIcon("Reward_Else_" + number, content, content.Data is not ItemSet.CardData);
    }

    private void SetRewardIcon(string name, ItemSet.Content content, bool isShown)
    {
        if (FastFindInChildrenCache(name) is not { } icon)
            return;
        icon.SetActive(isShown);
        // A hidden icon isn't filled, since the content doesn't suit it.
        if (isShown)
            icon.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetItemSetContent(content);
    }
}
