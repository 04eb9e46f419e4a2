using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Simulates the player's mouse, touch and keyboard input, and runs the frames that it takes.</summary>
internal sealed class WalkInput(WalkGame game, World world)
{
    /// <summary>In seconds. Too short for a hold.</summary>
    private const float TapTime = 0.05f;

    /// <summary>In seconds. Longer than the game itself waits for an answer from the server.</summary>
    private const float MaxLoadSeconds = 100;

    /// <summary>Largest distance between the two fingers of a pinch, in pixels.</summary>
    private const float MaxFingerDistance = 300;

    private readonly InputDevices devices = world.Module<InputDevices>();

    public PointingDevice Device { get; set; }

    /// <summary>Whether the pointer trembles and drifts by a few pixels, as if the player's hand were unsteady.</summary>
    public bool Trembles { get; set; }

    private static bool IsBlockedByLoading => !Loader.IsDisableLoader && (Loader.IsLoading || GameLogicComponent.IsWaitingFuture);

    /// <summary>Returns false if the game may have ignored the tap, because the loading indicator takes all touches while it is active.</summary>
    public bool Tap(Vector2 place)
    {
        var (input, mayBeIgnored, isClicked) = (CreateInputSimulator(), IsBlockedByLoading, false);
        input.Press(place);
        input.Wait(game.FrameTime);
        mayBeIgnored |= IsBlockedByLoading;
        var selected = World.Current.Module<InterfaceTouchDispatcher>().Selected;
        // Prefers the button: a list item on the same object would play a second click sound if OnClicked were added to it.
        var pressed = selected?.GetComponent<VKUIButtonComponent>() ?? selected?.GetComponent<VKUIElementComponentNGUI>();
        if (pressed != null)
            pressed.ClickEvent += OnClicked;
        for (var left = TapTime; left > 0; left -= game.FrameTime)
        {
            input.Wait(game.FrameTime);
            mayBeIgnored |= IsBlockedByLoading;
        }
        input.Release();
        input.Wait(game.FrameTime);
        if (pressed != null)
            pressed.ClickEvent -= OnClicked;
        return isClicked || !mayBeIgnored;

        void OnClicked(VKUIElementComponent element) => isClicked = true;
    }

    public void Hold(Vector2 place, float seconds) => CreateInputSimulator().Hold(place, seconds);

    /// <summary>Waits until the game has loaded: an object behind the loading indicator may be visible already, but can't be dragged.</summary>
    public void Drag(Vector2 from, Vector2 to, float seconds)
    {
        WaitUntilLoaded();
        CreateInputSimulator().Drag(from, to, seconds);
    }

    /// <summary>Prepares a gesture that doesn't wait, even if the game is loading.</summary>
    public GestureContext CreateGesture(Vector2 from, Vector2 to, float seconds) => new(CreateInputSimulator(), devices, from, to, seconds);

    public void Pinch(Vector2 middle, float zoomFactor)
    {
        // When zooming in, the fingers end at the largest distance; when zooming out, they begin there.
        var startOffset = MaxFingerDistance / Math.Max(zoomFactor, 1) / 2;
        CreateInputSimulator().Pinch(middle, startOffset, startOffset * zoomFactor);
    }

    public void Scroll(Vector2 place, float notches)
    {
        devices.MoveMouse(place);
        game.RunFrame();
        devices.Scroll(notches);
        game.RunFrame();
    }

    public void Type(string text)
    {
        devices.Type(text);
        game.RunFrame();
    }

    /// <summary>Presses all keys together, such as Control and A.</summary>
    public void PressKeys(IReadOnlyList<Key> keys)
    {
        WaitUntilLoaded();
        foreach (var key in keys)
            devices.PressKey(key);
        game.RunFrame();
        foreach (var key in keys)
            devices.ReleaseKey(key);
        game.RunFrame();
    }

    /// <summary>Waits while the game is loading, as a player would. This may take long if the connection to the server is bad.</summary>
    private void WaitUntilLoaded()
        => game.WaitForCondition(MaxLoadSeconds, static () => Loader.IsActiveEffect ? "The game is still loading" : null);

    /// <summary>Creates a simulator for each gesture, because the duration of a frame may have changed.</summary>
    private InputSimulator CreateInputSimulator() => new(world, game.RunFrame) { FrameInterval = game.FrameTime, Device = Device, Trembles = Trembles };
}
