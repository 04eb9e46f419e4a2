namespace Tovari;

/// <summary>Shows the selected cards and their price, and sells them after a confirmation.</summary>
public class SellCardConfirmUIAction : GUISharedViewAction<SellCardConfirmUIView>
{
    private readonly Action<bool> callback;

    /// <param name="callback">Receives whether the cards were sold.</param>
    public SellCardConfirmUIAction(List<Card> sellCards, Action<bool> callback)
    {
        (View.SellCards, this.callback) = (sellCards, callback);
        OnClick("OkButton", button => ConsumptionCardComfirmUIAction.ExecuteOrConfirm(View.SellCards, Sell, button, ConsumptionType.Sell));
        OnClick("CancelButton", () => End(false));
    }

    private void Sell()
    {
        GameLogicComponent.ExecutePlayerCommand(new SellCardsCommand(View.SellCards.ConvertAll(static card => card.Id)));
        End(true);
        AttributionUtils.TrackSimpleEvent("sell_card");
    }

    private void End(bool isSold)
    {
        View.Close();
        callback(isSold);
    }
}

public class SellCardConfirmUIView : GUIPopupView
{
    public SellCardConfirmUIView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = UIStrings.Get("SALE_CONFIRMATION");
        IsVisibleCloseButton = false;
        TemplatePathList.Add(GUITemplatePaths.SELL_CARD_CONFIRM_MENU);
        SetOKCancelButton();
        Properties.Add(Text("MainLabel", UIStrings.Get("CONFIRM_CHARACTER_SALE")));
    }

    public List<Card> SellCards { get; set; } = [];

    /// <summary>Returns the reasons not to sell these cards, one per line; empty if there are none.</summary>
    public static string GetWarningMessage(List<Card> cards)
        => string.Join('\n', ConsumptionCardComfirmUIAction.GetConfirmationReasons(cards).Select(ConsumptionCardComfirmUIView.GetWarning));

    /// <summary>Returns the price of all cards together. If the player's storage has too little room, he receives less.</summary>
    public int GetTotalPrize() => SellCards.Sum(static card => card.GetSellPrice());

    protected override void OnCreated()
    {
        base.OnCreated();
        CardSquares.AddToGrid(this, SellCards);
        var resource = Player.Resources.GetResourceByType(SellCardsCommand.RESOURCE_TYPE)!;
        var excess = resource.GetExcess(GetTotalPrize());
        UpdateProperties(
        [
            Text("Milk_Total", UIUtils.ResourceTypeToFontType(SellCardsCommand.RESOURCE_TYPE) + UIUtils.ToAmount(GetTotalPrize())),
            Text("OverErrorLabel", excess < 1 ? "" : UIStrings.Get("MILK_TANK_FULL", NameUtils.GetDisplayName(resource.Type) + UIUtils.ToAmount(excess))),
        ]);
    }
}
