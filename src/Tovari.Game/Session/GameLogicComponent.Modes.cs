using System.Collections;
using Tovari.Engine;

namespace Tovari;

public enum GameMode
{
    /// <summary>The player's own base.</summary>
    BUILD,

    /// <summary>The base to attack is shown, and the attacker places his headquarters and platoons.</summary>
    PREBATTLE,
    BATTLE,
    REPLAY,
    WAR_RESULT_HISTORY,
    MENU,
    TUTORIAL_PREBATTLE,
    VISITOR,
    WAR,
    SCOUT,
}

/// <summary>The current mode, and the transitions between modes.</summary>
public partial class GameLogicComponent
{
    private readonly FieldViewManager fieldViews;
    private readonly ModeTransitions transitions;

    /// <summary>Called once, before the field changes in the next transition to BUILD, VISITOR or SCOUT. Then cleared.</summary>
    public Action StartTransitionToModeInternalOnlyOnceObservers { get; set; } = static () => { };

    /// <summary>Called once, when the next transition to BUILD, VISITOR or SCOUT has ended and everything is loaded. Then cleared.</summary>
    public Action FinishBuildMainUIOnlyOnceObservers { get; set; } = static () => { };

    /// <summary>Called once, by the next <see cref="ReturnToBuildMode"/>. If it returns false, the player doesn't return home.</summary>
    public Func<bool>? ModeChangePreAction { get; set; }

    public GameMode currentMode { get; internal set; }

    /// <summary>The root of the field's view.</summary>
    public SceneObject? FieldObject => fieldViews.Root;

    public FieldComponent? FieldComponent => fieldViews.View;

    /// <summary>Whether the field of the current mode is complete.</summary>
    public bool IsCreatedField { get; set; }

    /// <summary>Whether the home screen has been shown since the session began.</summary>
    public bool IsFinishedBuildMainUI { get; internal set; }

    /// <summary>Whether the server closes soon, so that no new battle can begin.</summary>
    public bool IsMaintenanceCountdown { get; internal set; }

    public bool IsBuildMode => currentMode == GameMode.BUILD;

    public bool IsPrebattleMode => currentMode is GameMode.PREBATTLE or GameMode.TUTORIAL_PREBATTLE;

    public bool IsBattleMode => currentMode is GameMode.BATTLE or GameMode.REPLAY;

    public bool IsReplayMode => currentMode == GameMode.REPLAY;

    public bool IsVisitorMode => currentMode is GameMode.VISITOR or GameMode.SCOUT;

    public bool IsScoutMode => currentMode == GameMode.SCOUT;

    public bool IsPeacefulMode => currentMode is GameMode.BUILD or GameMode.VISITOR or GameMode.SCOUT;

    /// <summary>Whether units can stroll through the base that is shown.</summary>
    public bool IsPeacefulUnitsMode => currentMode is GameMode.BUILD or GameMode.VISITOR;

    public bool IsAccessLimited
        => currentMode is GameMode.PREBATTLE or GameMode.REPLAY or GameMode.TUTORIAL_PREBATTLE or GameMode.VISITOR or GameMode.SCOUT;

    public bool CanSelectBuildings
        => currentMode is GameMode.BUILD or GameMode.PREBATTLE or GameMode.REPLAY or GameMode.VISITOR or GameMode.SCOUT;

    /// <summary>Whether the player can select only headquarters, not buildings.</summary>
    public bool IsDetailsOnly => currentMode == GameMode.PREBATTLE;

    /// <inheritdoc cref="ModeTransitions.Change"/>
    public void TransitionToMode(
        GameMode mode, bool disableLoader, Action? startCallback, Action? endCallback, Action? internalCallback, DateTime? freezeTime)
        => transitions.Begin(mode, transitions.Change(mode, disableLoader, startCallback, endCallback, internalCallback, freezeTime));

    /// <summary>Builds the player's own field if no field exists. Does nothing during the preparation of a battle.</summary>
    public void TryToStartCreateField(GameMode mode, bool disableLoader, LoadingMode loadingMode)
    {
        if (!IsCreatedField && !IsPrebattleMode)
            StartCreateField(mode, disableLoader, loadingMode);
    }

    public void StartCreateField(GameMode mode, bool disableLoader, LoadingMode loadingMode)
        => transitions.Begin(mode, transitions.CreateField(mode, disableLoader, loadingMode));

    /// <inheritdoc cref="ModeTransitions.IgnoreAfterModeChange"/>
    internal Action<T> IgnoreAfterModeChange<T>(Action<T> action) => transitions.IgnoreAfterModeChange(action);

    /// <inheritdoc cref="ModeTransitions.StartPart"/>
    internal void StartTransitionPart(IEnumerator routine) => transitions.StartPart(routine);

    /// <summary>Returns home, for example from a battle or a replay.</summary>
    public void ReturnToBuildMode(bool isCheatSingleMode, Action? callback) => transitions.ReturnHome(callback);

    public void DestroyField(bool isClearCaches) => fieldViews.Destroy(isClearCaches);

    public void ResetField(Player player) => fieldViews.CreateView(player);

    /// <summary>Calls back when the field is complete, unless the sender was destroyed before.</summary>
    public void WaitForCreateField(SceneObject sender, Action callback)
        => StartCoroutine(SessionRoutines.WaitUntil(() => IsCreatedField || !sender.Exists(), () =>
        {
            if (sender.Exists())
                callback();
        }));

    /// <summary>Returns a coroutine that runs the action in the next frame.</summary>
    public IEnumerator DelayAction(Action? action)
    {
        yield return null;
        action?.Invoke();
    }

    /// <summary>Runs the action when no change of the sound scene is in progress.</summary>
    public void WaitForChangeSoundScene(Action action) => StartCoroutine(SessionRoutines.WaitForSoundScene(action));

    /// <summary>Runs the action when nothing is being loaded and the player doesn't wait for an answer.</summary>
    public void RegisterLoadEndAction(Action action)
        => StartCoroutine(SessionRoutines.WaitUntil(static () => !Loader.IsLoading && !IsWaitingFuture, action));
}
