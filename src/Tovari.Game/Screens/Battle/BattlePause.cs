using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Pauses the battle and blocks the player's input while an animation covers the screen. Animations may overlap: the battle continues at its previous
/// speed when the last one ends.
/// </summary>
public static class BattlePause
{
    public static bool IsOn => Own.Count > 0;

    private static Held Own => World.Current.State<Held>();

    /// <summary>Pauses the battle and returns its previous speed. The animation should play at this speed.</summary>
    public static FixedPoint Begin()
    {
        var own = Own;
        if (own.Count++ > 0)
            return own.Speed;
        own.Speed = ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ZERO, null, stopEffects: true);
        TouchSystem.PauseTouchSystem(true);
        SetInterfaceTouches(false);
        return own.Speed;
    }

    public static void End()
    {
        var own = Own;
        if (own.Count == 0 || --own.Count > 0)
            return;
        SetInterfaceTouches(true);
        TouchSystem.PauseTouchSystem(false);
        ReplayMainUIAction.ChangeLogicSpeed(own.Speed, null, stopEffects: true);
    }

    /// <summary>Ends all pauses. Called when a session ends during an animation.</summary>
    public static void EndAll()
    {
        while (Own.Count > 0)
            End();
    }

    private static void SetInterfaceTouches(bool isOn)
    {
        if (GameEnvironment.GetVKUICameraComponent()?.UIEventCamera is { } camera && camera.Exists())
            camera.Enabled = isOn;
    }

    private class Held
    {
        public int Count { get; set; }

        public FixedPoint Speed { get; set; }
    }
}
