using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>The hand of a walk: it moves in the walk's frames, knows whether a tap can have counted, and strikes keys, too.</summary>
internal sealed class WalkHand(WalkGame game, World world)
{
    /// <summary>Seconds; long enough for a frame to see it, too short for a hold.</summary>
    private const float TapTime = 0.05f;

    /// <summary>Seconds. By then the game itself has given up the server's answer.</summary>
    private const float LongestLoad = 100;

    /// <summary>Pixels between the fingers where they are farthest apart.</summary>
    private const float Span = 300;

    private readonly InputDevices devices = world.Module<InputDevices>();

    public Tool Tool { get; set; }

    public bool Trembles { get; set; }

    private static bool IsCovered => !Loader.IsDisableLoader && (Loader.IsLoading || GameLogicComponent.IsWaitingFuture);

    /// <summary>
    /// False when it can't have counted: while the game loads or waits for its server, a sign takes all touches. It may also come and
    /// go while the button is down, and the click counts all the same.
    /// </summary>
    public bool Tap(Vector2 place)
    {
        var (hand, isLost, counted) = (Take(), IsCovered, false);
        hand.Press(place);
        hand.Rest(game.FrameTime);
        isLost |= IsCovered;
        var selected = World.Current.Module<InterfaceTouches>().Selected;
        // An item of a list that has a button is silent, unless somebody listens to it.
        var pressed = selected?.GetComponent<VKUIButtonComponent>() ?? selected?.GetComponent<VKUIElementComponentNGUI>();
        if (pressed != null)
            pressed.ClickEvent += Count;
        for (var left = TapTime; left > 0; left -= game.FrameTime)
        {
            hand.Rest(game.FrameTime);
            isLost |= IsCovered;
        }
        hand.Lift();
        hand.Rest(game.FrameTime);
        if (pressed != null)
            pressed.ClickEvent -= Count;
        return counted || !isLost;

        void Count(VKUIElementComponent element) => counted = true;
    }

    public void Hold(Vector2 place, float seconds) => Take().Hold(place, seconds);

    /// <summary>What is pulled may show already behind the sign of a game that still loads, and nobody would see that it stayed there.</summary>
    public void Drag(Vector2 from, Vector2 to, float seconds)
    {
        WaitUntilLoaded();
        Take().Pull(from, to, seconds);
    }

    /// <summary>For a gesture that is done at once, whatever the game does just now.</summary>
    public Motion Prepare(Vector2 from, Vector2 to, float seconds) => new(Take(), devices, from, to, seconds);

    public void Pinch(Vector2 middle, float factor)
    {
        var start = Span / Math.Max(factor, 1) / 2;
        Take().Pinch(middle, start, start * factor);
    }

    public void Scroll(Vector2 place, float notches)
    {
        devices.MoveMouse(place);
        game.Step();
        devices.Scroll(notches);
        game.Step();
    }

    public void Type(string text)
    {
        devices.Type(text);
        game.Step();
    }

    /// <summary>All at once, such as Control and A.</summary>
    public void Strike(IReadOnlyList<Key> keys)
    {
        WaitUntilLoaded();
        foreach (var key in keys)
            devices.PressKey(key);
        game.Step();
        foreach (var key in keys)
            devices.ReleaseKey(key);
        game.Step();
    }

    /// <summary>As a player does, who sees a sign over the screens. On a bad line to a server that may take long.</summary>
    private void WaitUntilLoaded()
        => game.WaitUntilFree(LongestLoad, static () => Loader.IsActiveEffect ? "The game is still loading" : null);

    /// <summary>A walk may change its speed between two gestures.</summary>
    private Hand Take() => new(world, game.Step) { FrameTime = game.FrameTime, Tool = Tool, Trembles = Trembles };
}
