using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player the way to the gem shop.</summary>
public class NotEnoughGemsUIAction : GUISharedViewAction<NotEnoughGemsUIView>
{
    /// <param name="deficitGems">Not shown: the shop sells them in its own amounts.</param>
    /// <param name="closeAllPopupEvent">Called when the player gives up.</param>
    public NotEnoughGemsUIAction(int deficitGems, Action? closeAllPopupEvent)
    {
        var name = UIUtils.GetDisplayResourceType(ResourceType.Gems);
        View.WindowTitle = name + "が足りません。";
        View.TemplatePathList.Add(GUITemplatePaths.NOT_ENOUGH_GEMS_DIALOG);
        Properties.Add(new GUIViewInfo { Name = "MainLabel", Text = UIUtils.GetUIString("BUY_GEMS_IN_STORE_CONFIRMATION", name) });
        Properties.Add(new GUIViewInfo { Name = "ButtonLabel", Text = UIUtils.GetUIString("OPEN_SHOP_WINDOW") });
        Properties.Add(new GUIControllerInfo
        {
            Name = "OkButton",
            ClickEvent = button =>
            {
                View.Close();
                VKUIActionCallerComponent.Perform((int)UIActionType.GemShopUIAction, button.SceneObject);
            },
        });
        if (closeAllPopupEvent != null)
            View.CloseObservers += closeAllPopupEvent;
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class NotEnoughGemsUIView : GUIPopupView;
