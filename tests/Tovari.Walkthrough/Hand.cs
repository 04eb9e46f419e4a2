using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Moves the mouse, two fingers and the keys, by the road on which the window reports the real ones.</summary>
internal sealed class Hand(Stage stage, InputDevices devices)
{
    /// <summary>Seconds; long enough for a frame to see it, too short for a hold.</summary>
    private const float TapTime = 0.05f;

    /// <summary>The finger rests before it lifts, so that what it moved doesn't fly on.</summary>
    private const float RestTime = 0.15f;

    /// <summary>Seconds. By then the game itself has given up the server's answer.</summary>
    private const float LongestLoad = 100;

    /// <summary>Pixels between the fingers where they are farthest apart.</summary>
    private const float Span = 300;

    /// <summary>The field takes smaller changes in a frame for a trembling hand.</summary>
    private const float PinchStep = 0.04f;

    private static bool IsCovered => !Loader.IsDisableLoader && (Loader.IsLoading || GameLogicComponent.IsWaitingFuture);

    /// <summary>
    /// False when it can't have counted: while the game loads or waits for its server, a sign takes all touches. It may also come and
    /// go while the button is down, and the click counts all the same.
    /// </summary>
    public bool Tap(Vector2 place)
    {
        devices.MoveMouse(place);
        stage.Step();
        var (isLost, counted) = (IsCovered, false);
        devices.PressButton(0);
        stage.Step();
        isLost |= IsCovered;
        var selected = World.Current.Module<InterfaceTouches>().Selected;
        // An item of a list that has a button is silent, unless somebody listens to it.
        var pressed = selected?.GetComponent<VKUIButtonComponent>() ?? selected?.GetComponent<VKUIElementComponentNGUI>();
        if (pressed != null)
            pressed.ClickEvent += Count;
        for (var left = TapTime; left > 0; left -= stage.FrameTime)
        {
            stage.Step();
            isLost |= IsCovered;
        }
        Release();
        if (pressed != null)
            pressed.ClickEvent -= Count;
        return counted || !isLost;

        void Count(VKUIElementComponent element) => counted = true;
    }

    public void Hold(Vector2 place, float seconds)
    {
        Press(place);
        stage.Wait(seconds);
        Release();
    }

    /// <summary>What is pulled may show already behind the sign of a game that still loads, and nobody would see that it stayed there.</summary>
    public void Drag(Vector2 from, Vector2 to, float seconds)
    {
        WaitUntilLoaded();
        Press(from);
        var steps = Math.Max(1, (int)(seconds / stage.FrameTime));
        for (var i = 1; i <= steps; i++)
        {
            devices.MoveMouse(Vector2.Lerp(from, to, (float)i / steps));
            stage.Step();
        }
        stage.Wait(RestTime);
        Release();
    }

    public void Pinch(Vector2 middle, float factor)
    {
        var start = new Vector2(Span / Math.Max(factor, 1) / 2, 0);
        devices.PressFinger(0, middle - start);
        devices.PressFinger(1, middle + start);
        stage.Step();
        var steps = (int)MathF.Ceiling(MathF.Abs(MathF.Log(factor)) / PinchStep);
        for (var i = 1; i <= steps; i++)
        {
            var way = start * MathF.Pow(factor, (float)i / steps);
            devices.MoveFinger(0, middle - way);
            devices.MoveFinger(1, middle + way);
            stage.Step();
        }
        devices.LiftFinger(0);
        devices.LiftFinger(1);
        stage.Step();
    }

    public void Scroll(Vector2 place, float notches)
    {
        devices.MoveMouse(place);
        stage.Step();
        devices.Scroll(notches);
        stage.Step();
    }

    public void Type(string text)
    {
        devices.Type(text);
        stage.Step();
    }

    /// <summary>All at once, such as Control and A.</summary>
    public void Strike(IReadOnlyList<Key> keys)
    {
        WaitUntilLoaded();
        foreach (var key in keys)
            devices.PressKey(key);
        stage.Step();
        foreach (var key in keys)
            devices.ReleaseKey(key);
        stage.Step();
    }

    /// <summary>As a player does, who sees a sign over the screens. On a bad line to a server that may take long.</summary>
    private void WaitUntilLoaded()
        => stage.WaitUntilFree(LongestLoad, static () => Loader.IsActiveEffect ? "The game is still loading" : null);

    private void Press(Vector2 place)
    {
        devices.MoveMouse(place);
        stage.Step();
        devices.PressButton(0);
        stage.Step();
    }

    private void Release()
    {
        devices.ReleaseButton(0);
        stage.Step();
    }
}
