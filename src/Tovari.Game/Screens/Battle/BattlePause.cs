using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Stops the battle and takes the player's hands off it while something plays over the whole screen. Several such things can
/// overlap: the battle goes on, at the speed that it had, when the last of them ends.
/// </summary>
public static class BattlePause
{
    public static bool IsOn => Own.Count > 0;

    private static Held Own => World.Current.State<Held>();

    /// <summary>The battle's speed, which what plays takes over.</summary>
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

    /// <summary>For a session that ends under what plays.</summary>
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
