using Tovari.Engine;

namespace Tovari;

/// <summary>On the button by which a player leaves a screen without a window: Escape means it, while a finger could press it.</summary>
public class BackButtonComponent : Component, IBackHandler
{
    bool IBackHandler.OnBack()
    {
        // Whoever still pulls something wants to call that off, and not the whole battle. Behind its question he would let it go onto the field.
        if (World.Module<InputDevices>().CancelTouches())
        {
            InterfaceTouch.Of(0).GiveUp();
            return true;
        }
        var takesTouches = !Loader.IsLoading && GameEnvironment.GetVKUICameraComponent()?.UIEventCamera is { Enabled: true };
        if (takesTouches)
            SceneObject.GetComponent<VKUIButtonComponent>()?.Click();
        return true;
    }

    protected override void OnStart() => World.Module<BackKey>().Add(this);

    protected override void OnDestroy() => World.Module<BackKey>().Remove(this);
}
