using Tovari.Engine;

namespace Tovari;

/// <summary>The frame of a window. Its text is the title.</summary>
public class VKUIWindowComponent : VKUIElementComponentNGUI, IBackHandler
{
    public VKUIButtonComponent? CloseUIButton { get; set; }

    public VKUIButtonComponent? BackUIButton { get; set; }

    /// <summary>Covers the screen behind the window, so that the views there receive no touches.</summary>
    public BoxCollider? ModalCollider { get; set; }

    /// <summary>Parent of the contents. By default the frame itself.</summary>
    public SceneObject? WindowObject { get => field.Exists() ? field : SceneObject; set; }

    public TextureWidget? BackgroundTexture { get; set; }

    /// <summary>Sets whether the views behind the window are protected from touches. The frame must have a <see cref="ModalCollider"/>.</summary>
    public void SetActiveModalCollider(bool isActive) => ModalCollider!.SceneObject.SetActive(isActive);

    /// <summary>
    /// Called when the player presses Escape. Clicks the back or close button, otherwise Cancel, OK or the only button of the window. Views behind
    /// the window don't receive the key.
    /// </summary>
    bool IBackHandler.OnBack()
    {
        var buttons = SceneObject.GetComponentsInChildren<VKUIButtonComponent>();
        var exitButton = GetIfActive(BackUIButton) ?? GetIfActive(CloseUIButton) ?? buttons.Find(static b => b.RootObjectOrSelf.Name == "CancelButton");
        // Escape must not submit a text, such as the name of a new player.
        if (SceneObject.GetComponentInChildren<TextInput>() == null)
            exitButton ??= buttons.Find(static b => b.RootObjectOrSelf.Name == "OkButton") ?? (buttons.Count == 1 ? buttons[0] : null);
        exitButton?.Click();
        return true;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        World.Current.Module<BackKey>().Remove(this);
    }

    private static VKUIButtonComponent? GetIfActive(VKUIButtonComponent? button) => button is { IsEnabledInScene: true } ? button : null;
}

/// <summary>The frame of a popup. Enter clicks its OK button.</summary>
public class VKUIPopupWindowComponent : VKUIWindowComponent
{
    /// <summary>Time that a player who clicks repeatedly needs to notice the popup and stop.</summary>
    private const double ReadingSeconds = 0.7;

    /// <summary>Whether Enter has been released since the popup opened. The key press that opened it mustn't confirm it.</summary>
    private bool wasEnterReleased;

    private static LastEnter PreviousEnter => World.Current.State<LastEnter>();

    /// <summary>
    /// Whether the popup opened so recently that the player can't have read it. It then ignores further clicks at the same position, because it may
    /// ask for a payment. Always false for popups that only inform the player.
    /// </summary>
    public bool IsUnread => Time.ClampedRealNow - CreatedTime < ReadingSeconds && View is not GUIPopupView { IsInformationOnly: true };

    public override void FastUpdate()
    {
        base.FastUpdate();
        wasEnterReleased |= !Input.IsKeyHeld(Key.Enter);
        if (!wasEnterReleased || !Input.WasKeyPressed(Key.Enter) || Loader.IsActiveEffect || TextInput.Active is { IsMultiline: true })
            return;
        // Ignores the second of two quick presses: it was meant for the previous popup, not for one that has opened since.
        if (View is not GUIPopupView { IsActiveBoxCollider: true } popup || IsUnread && CreatedTime - PreviousEnter.Time < ReadingSeconds)
            return;
        // A closing popup has already been answered, but still stores the time of the key press. Otherwise the same press would confirm a popup that
        // has opened since.
        PreviousEnter.Time = Time.ClampedRealNow;
        if (!popup.IsDestroying)
            (Button("OkButton") ?? Button("OKButton") ?? Button("Button"))?.Click();

        VKUIButtonComponent? Button([ObjectName] string name) => SceneObject.GetVKUIElementComponentInNamedChild<VKUIButtonComponent>(name);
    }

    /// <summary>The last Enter that a popup has handled.</summary>
    private class LastEnter
    {
        public double Time { get; set; } = double.NegativeInfinity;
    }
}
