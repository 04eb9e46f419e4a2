namespace Tovari;

/// <summary>Shows the player the way to the gem shop. Where there is none he hears how to earn gems.</summary>
public class NotEnoughGemsUIAction : GUISharedViewAction<NotEnoughGemsUIView>
{
    /// <param name="deficitGems">Not shown: the shop sells them in its own amounts.</param>
    /// <param name="closeAllPopupEvent">Called when the player gives up.</param>
    public NotEnoughGemsUIAction(int deficitGems, Action? closeAllPopupEvent) => Initialize(View, deficitGems, closeAllPopupEvent, isPurchase: false);

    /// <param name="isPurchase">Only gems that were paid for would do.</param>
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
                // From here on the shop tells when the player gives up.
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

/// <summary>The same with a view of its own, so that it can lie over the other one.</summary>
public class NotEnoughGemsStackableUIAction : GUISharedViewAction<NotEnoughGemsStackableUIView>
{
    /// <inheritdoc cref="NotEnoughGemsUIAction.Initialize"/>
    public NotEnoughGemsStackableUIAction(int deficitGems, Action? closeAllPopupEvent, bool isPurchase)
        => NotEnoughGemsUIAction.Initialize(View, deficitGems, closeAllPopupEvent, isPurchase);
}

public class NotEnoughGemsStackableUIView : GUIPopupView;
