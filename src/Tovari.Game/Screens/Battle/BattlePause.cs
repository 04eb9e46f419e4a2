using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Pauses the battle and blocks the player's input, except for camera movements, during an animation such as a cut-in. Animations may overlap: the
/// battle continues at its previous speed when the last one ends. Flicks of skills are remembered and take effect after the pause.
/// </summary>
public static class BattlePause
{
    public static bool IsActive => CurrentState.Count > 0;

    private static PauseState CurrentState => World.Current.State<PauseState>();

    /// <summary>Pauses the battle and returns its previous speed. Cut-ins play at this speed.</summary>
    public static FixedPoint Begin()
    {
        var state = CurrentState;
        if (state.Count++ > 0)
            return state.SpeedBeforePause;
        state.SpeedBeforePause = ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ZERO, null, stopEffects: true);
        TouchSystem.PauseTouchSystem(true);
        SetUITouchesEnabled(false);
        return state.SpeedBeforePause;
    }

    public static void End()
    {
        var state = CurrentState;
        if (state.Count == 0 || --state.Count > 0)
            return;
        SetUITouchesEnabled(true);
        TouchSystem.PauseTouchSystem(false);
        ReplayMainUIAction.ChangeLogicSpeed(state.SpeedBeforePause, null, stopEffects: true);
    }

    /// <summary>Ends all pauses. Called when a session ends, because an animation may still be playing.</summary>
    public static void EndAll()
    {
        while (CurrentState.Count > 0)
            End();
    }

    private static void SetUITouchesEnabled(bool isEnabled)
    {
        if (GameEnvironment.GetVKUICameraComponent()?.UIEventCamera is { } camera && camera.Exists())
            camera.Enabled = isEnabled;
    }

    private class PauseState
    {
        public int Count { get; set; }

        public FixedPoint SpeedBeforePause { get; set; }
    }
}
