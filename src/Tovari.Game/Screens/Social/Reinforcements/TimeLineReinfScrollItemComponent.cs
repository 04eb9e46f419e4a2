using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a request for reinforcements. To answer it, the player selects a card. As many of its units are sent as fit into the other player's
/// reinforcement castle.
/// </summary>
public class TimeLineReinfScrollItemComponent : TimeLineScrollItemComponent
{
    [TemplateField] private VKUIButtonComponent giveButton;
    [TemplateField] private ReinfCostGaugeUIViewComponent reinfGaugeComp;

    private readonly CardBoxSorter sorter = new(Player.Instance!, false, null, null);

    /// <summary>The card box while it is open for this request, otherwise null.</summary>
    private CardBoxUIAction? cardBox;

    /// <summary>How many times the player has already sent units for this request.</summary>
    private int reinfCount;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    private static BaseResource Wheat => Player.Instance!.Resources.Wheat;

    private int RemainingSpace => reinfGaugeComp.Max - reinfGaugeComp.Value;

    private ReinforcementInfoMenuSubview? CardBoxSideMenu => cardBox?.View.SideMenuSubview as ReinforcementInfoMenuSubview;

    public override void Initialize(TweetMessage tweetMessage, TimeLineCache cache)
    {
        base.Initialize(tweetMessage, cache);
        giveButton.IsEnabled = !IsOwnTweet;
        giveButton.ClickEvent += _ => OnClickGiveButton();
        if (tweetMessage is ReinfTweetMessage request)
            UpdateReinfGauge(request.CurrentCost, request.MaxCost);
    }

    public void UpdateReinfGauge(int value, int max)
    {
        reinfGaugeComp.UpdateGauge(value, max);
        RefreshCardBox();
    }

    private void OnClickGiveButton()
    {
        var command = new GetReinforcementCountCommand(TweetMessage!.Id, TweetMessage.UserId);
        Session.WhenAnswered(Session.ExecuteReinforcementService(command), ShowCardBoxForReinforce);
    }

    private void ShowCardBoxForReinforce(GetReinforcementCountResult castle)
    {
        reinfCount = castle.SentCount;
        sorter.RemainingSpace = RemainingSpace;
        var state = CardBoxUIAction.GetSendReinforcementCardState(TrySend, () => cardBox = null, RemainingSpace, static _ => { });
        (state.DisableCheckFunc, state.GetDisabledReason) = (card => GetErrorText(card) == null ? CardBoxDisableLevel.Enabled : CardBoxDisableLevel.Disabled, card => GetErrorText(card)!);
        cardBox = new CardBoxUIAction(state, CardBoxType.Reinforce);
        cardBox.View.DefaultLabelFunc = sorter.GetReinforcementCostLabel;
        cardBox.Perform(SceneObject);
        var name = TweetMessage!.Name ?? "";
        CardBoxSideMenu!.SetTargetName(name);
        CardBoxSideMenu.SetOnClickDetailsButton(() => CardListPopupUIAction.CreatePerformForReinforcementCastleInfo(
            name, [.. castle.Cards], [.. castle.UnitCounts], castle.NotAvilableIndex, reinfGaugeComp.Value, reinfGaugeComp.Max));
        CardBoxSideMenu.OnUpdateSubviewObservers += UpdateOkButton;
        RefreshCardBox();
    }

    /// <summary>Returns the reason why the card can't be sent, or null if it can.</summary>
    private string? GetErrorText(Card? card)
    {
        // The price of the units that fit; 0 if there is no room for even one.
        var cost = card?.CalcReinforcementCost(RemainingSpace) ?? 0;
        return reinfCount >= 1 ? UIStrings.Get("FAILED_REINF_SEND_ALREADY_MAX_SENT")
            : cost == 0 ? UIStrings.Get("FAILED_REINF_SEND_NOT_ENOUGH_SPACE")
            : Wheat.CanAfford(cost) ? null
            : "小麦が足りません。";
    }

    /// <summary>Updates the open card box. Clears the selection, because the price depends on the free space.</summary>
    private void RefreshCardBox()
    {
        if (CardBoxSideMenu is not { } panel)
            return;
        sorter.RemainingSpace = RemainingSpace;
        panel.UpdateCost(reinfGaugeComp.Value, reinfGaugeComp.Max);
        panel.UpdateCount(reinfCount);
        cardBox!.ClearSelections();
    }

    /// <summary>Enables the button if there are units to send. The price is 0 if no card is selected or none of its units fits.</summary>
    private void UpdateOkButton() => cardBox?.View.UpdateProperty(new GUIControllerInfo { Name = "OkButton", Enabled = CardBoxSideMenu!.NeedCost > 0 });

    private void TrySend(List<Card> cards)
    {
        if (cards.Count != 1 || GetErrorText(cards[0]) != null)
        {
            LogService.LogWarning(cards.Count switch
            {
                0 => "選択されてない? null",
                1 => "Can not afford cost: " + cards[0].CalcReinforcementCost(RemainingSpace),
                _ => $"選択されすぎ? {cards.Count}枚",
            });
            return;
        }
        var (card, cost) = (cards[0], cards[0].CalcReinforcementCost(RemainingSpace));
        var command = new SendUnitToReinforcementCommand(TweetMessage!.Id, TweetMessage.UserId, card.Id, card.CalcReinforcementUnitCount(RemainingSpace));
        Session.WhenAnswered(Session.ExecuteReinforcementService(command), result =>
        {
            if (result.Error == SendUnitResult.ErrorType.None)
                UpdateBySendResult(cost, result);
            else
                MessageBoxUIAction.CreatePopup("送信失敗", GetServerErrorText(result.Error), CloseCardBox, visibleCloseButton: false);
        });
    }

    private static string GetServerErrorText(SendUnitResult.ErrorType error) => error switch
    {
        SendUnitResult.ErrorType.IsMineRequest => UIStrings.Get("FAILED_REINF_SEND_IS_MINE_REQUEST"),
        SendUnitResult.ErrorType.AlreadyMaxSent => UIStrings.Get("FAILED_REINF_SEND_ALREADY_MAX_SENT"),
        SendUnitResult.ErrorType.NotEnoughSpace => UIStrings.Get("FAILED_REINF_SEND_NOT_ENOUGH_SPACE"),
        SendUnitResult.ErrorType.NotHaveReinforcementCastle => UIStrings.Get("FAILED_REINF_SEND_NOT_HAVE_BUILDING"),
        _ => "予期せぬエラーが発生しました。",
    };

    /// <summary>Subtracts the price locally, because the server has only changed its own data.</summary>
    private void UpdateBySendResult(int cost, SendUnitResult result)
    {
        Wheat.Subtract(cost, ResourceChangeReason.UNKNOWN);
        Player.Instance!.QuestData.Update(QuestConditionType.SendReinfUnit, []);
        reinfCount = result.TotalSentCount;
        RefreshCardBox();
        if (!result.IsReachedSendLimit && !result.IsMax)
            return;
        var text = UIStrings.Get(result.IsReachedSendLimit ? "MAX_SEND_REINFORCEMENT" : "OTHERS_REINFORCEMENT_CASTLE_FULL");
        MessageBoxUIAction.CreatePopup("送信結果", text, CloseCardBox, visibleCloseButton: false);
    }

    private void CloseCardBox()
    {
        if (cardBox == null)
            return;
        cardBox = null;
        GUIStackableView.BackWindow();
    }
}
