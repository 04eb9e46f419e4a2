using Tovari.Engine;

namespace Tovari;

/// <summary>The frame of a window. Its text is the title.</summary>
public class VKUIWindowComponent : VKUIElementComponentNGUI, IBackHandler
{
    public VKUIButtonComponent? CloseUIButton { get; set; }

    public VKUIButtonComponent? BackUIButton { get; set; }

    /// <summary>Covers the screen around the window.</summary>
    public BoxCollider? ModalCollider { get; set; }

    /// <summary>The object that takes the contents; without one in the template the frame itself.</summary>
    public SceneObject? WindowObject { get => field.Exists() ? field : SceneObject; set; }

    public TextureWidget? BackgroundTexture { get; set; }

    /// <summary>Keeps touches from what lies behind the window. The frame must have such a collider.</summary>
    public void SetActiveModalCollider(bool isActive) => ModalCollider!.SceneObject.SetActive(isActive);

    /// <summary>Escape means the button by which a player would leave. Without one it means nothing, also to what lies behind.</summary>
    bool IBackHandler.OnBack()
    {
        var buttons = SceneObject.GetComponentsInChildren<VKUIButtonComponent>();
        var way = Usable(BackUIButton) ?? Usable(CloseUIButton)
            ?? buttons.Find(static b => b.RootOrOwn.Name == "CancelButton")
            ?? buttons.Find(static b => b.RootOrOwn.Name == "OkButton") ?? (buttons.Count == 1 ? buttons[0] : null);
        way?.Click();
        return true;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        World.Current.Module<BackKey>().Remove(this);
    }

    private static VKUIButtonComponent? Usable(VKUIButtonComponent? button) => button is { IsRunning: true } ? button : null;
}

/// <summary>The frame of a popup, found from any object inside it. Enter means its OK button.</summary>
public class VKUIPopupWindowComponent : VKUIWindowComponent
{
    /// <summary>For a single glance. By then, whoever clicks on and on has seen it and can stop.</summary>
    private const double ReadingSeconds = 0.7;

    /// <summary>The Enter that opened the popup must not answer it.</summary>
    private bool wasEnterFree;

    private static LastEnter Last => World.Current.State<LastEnter>();

    /// <summary>It may ask for a payment, and the player can't have read that yet.</summary>
    public bool IsUnread => Time.SeenNow - CreatedTime < ReadingSeconds && View is not GUIPopupView { OnlyTells: true };

    public override void FastUpdate()
    {
        base.FastUpdate();
        wasEnterFree |= !Input.IsKeyHeld(Key.Enter);
        if (!wasEnterFree || !Input.IsKeyPressed(Key.Enter) || Loader.IsActiveEffect || TextInput.Active is { IsMultiline: true })
            return;
        // Many hands press twice on what they mean once.
        if (View is not GUIPopupView { IsActiveBoxCollider: true } popup || IsUnread && CreatedTime - Last.Time < ReadingSeconds)
            return;
        // One that closes has its answer, perhaps by a click. It still takes the Enter, or that would answer what has come up since.
        Last.Time = Time.SeenNow;
        if (!popup.IsDestroying)
            (Button("OkButton") ?? Button("OKButton") ?? Button("Button"))?.Click();

        VKUIButtonComponent? Button([ObjectName] string name) => SceneObject.GetVKUIElementComponentInNamedChild<VKUIButtonComponent>(name);
    }

    /// <summary>The last one that answered a popup.</summary>
    private class LastEnter
    {
        public double Time { get; set; } = double.NegativeInfinity;
    }
}
