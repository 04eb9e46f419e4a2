using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Clicks the button on its object when the player presses Escape, unless the interface ignores touches at that moment. For screens without a window.
/// </summary>
public class BackButtonComponent : Component, IBackHandler
{
    bool IBackHandler.OnBack()
    {
        // During a touch or click, Escape only cancels it. Otherwise the button could open a dialog while the player is dragging a card.
        if (World.Module<InputDevices>().CancelTouches())
        {
            InterfaceTouch.Get(0).Cancel();
            return true;
        }
        // Leaves the key to popups that opened before this screen, because they are in front of it.
        if (GUIView.CreatedViews.Any(static view => view is GUIPopupView { Visible: true }))
            return false;
        var takesTouches = !Loader.IsLoading && GameEnvironment.GetVKUICameraComponent()?.UIEventCamera is { Enabled: true };
        if (takesTouches)
            SceneObject.GetComponent<VKUIButtonComponent>()?.Click();
        return true;
    }

    protected override void OnStart() => World.Module<BackKey>().Add(this);

    protected override void OnDestroy() => World.Module<BackKey>().Remove(this);
}
