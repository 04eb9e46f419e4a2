namespace Tovari;

/// <summary>Offers to open the gem shop. Offline, where there is no shop, explains how to earn gems.</summary>
public class NotEnoughGemsUIAction : GUISharedViewAction<NotEnoughGemsUIView>
{
    /// <param name="deficitGems">Not used.</param>
    /// <param name="closeAllPopupEvent">Called when the dialog closes or, if the player opens the shop from it, when the shop closes.</param>
    public NotEnoughGemsUIAction(int deficitGems, Action? closeAllPopupEvent) => Initialize(View, deficitGems, closeAllPopupEvent, isPurchase: false);

    /// <param name="isPurchase">Whether only purchased gems count.</param>
    public static void Initialize(GUIPopupView view, int deficitGems, Action? closeAllPopupEvent, bool isPurchase)
    {
        var name = UIUtils.GetDisplayResourceType(ResourceType.Gems);
        var isForSale = GameEnvironment.GetGameLogicComponent()!.UseNetwork();
        view.WindowTitle = (isPurchase ? "有償" : "") + name + "が足りません。";
        view.WindowType = GUIPopupView.PopupWindowType.Small;
        view.TemplatePathList.Add(GUITemplatePaths.NOT_ENOUGH_GEMS_DIALOG);
        view.Properties.Add(Text("MainLabel", UIStrings.Get(isForSale ? "BUY_GEMS_IN_STORE_CONFIRMATION" : "WAYS_TO_EARN_GEMS", name)));
        view.Properties.Add(Text("ButtonLabel", isForSale ? UIStrings.Get("OPEN_SHOP_WINDOW") : "OK"));
        view.Properties.Add(new GUIControllerInfo
        {
            Name = "OkButton",
            ClickEvent = button =>
            {
                if (!isForSale)
                {
                    view.Close();
                    return;
                }
                // From now on, the shop calls closeAllPopupEvent when it closes.
                view.CloseObservers -= closeAllPopupEvent;
                view.Close();
                GemShopUIAction.GetWrapperAction(closeAllPopupEvent).Perform(button.SceneObject);
            },
        });
        if (closeAllPopupEvent != null)
            view.CloseObservers += closeAllPopupEvent;
    }
}

public class NotEnoughGemsUIView : GUIPopupView;

/// <summary>Shows the dialog of <see cref="NotEnoughGemsUIAction"/> for card draws, some of which require purchased gems.</summary>
public class NotEnoughGemsStackableUIAction : GUISharedViewAction<NotEnoughGemsStackableUIView>
{
    /// <inheritdoc cref="NotEnoughGemsUIAction.Initialize"/>
    public NotEnoughGemsStackableUIAction(int deficitGems, Action? closeAllPopupEvent, bool isPurchase)
        => NotEnoughGemsUIAction.Initialize(View, deficitGems, closeAllPopupEvent, isPurchase);
}

public class NotEnoughGemsStackableUIView : GUIPopupView;
