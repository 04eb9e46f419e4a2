using Tovari.Engine;

namespace Tovari;

/// <summary>Battles that are watched once more.</summary>
public partial class GameLogicComponent
{
    private readonly BattleLog battleLog;
    private Action? replayEndObservers;

    /// <summary>The replay that is shown, or was shown last.</summary>
    public Replay? Replay { get; private set; }

    /// <summary>Shows the last battle that was fought on this machine.</summary>
    /// <returns>False when there is none that can be read.</returns>
    public bool PlayLastBattle(Action? replayEndCallback)
    {
        if (battleLog.Load() is not { Replay: { } replay } battle)
            return false;
        BattleMode = battle.Mode;
        if (IsSinglePlayer)
            TargetUser = ReturnSingleStageId = battle.StageId;
        PlayReplay(replay, replayEndCallback);
        return true;
    }

    /// <summary>Other masters would make another battle of it, so only one of this version is played.</summary>
    public void PlayReplay(Replay replay, Action? replayEndCallback)
    {
        if (Player.Instance!.TutorialData.IsNotOver || replay.VerInfo.version == Masters.VERSION)
            ForcePlayReplay(replay, replayEndCallback);
        else
            TryShowMessageBox("再生失敗", "古いリプレイデータは再生できません。");
    }

    public void ForcePlayReplay(Replay replay, Action? replayEndCallback)
    {
        var isTutorial = Player.Instance!.TutorialData.IsNotOver;
        (Replay, replayEndObservers) = (replay, replayEndCallback);
        TransitionToMode(GameMode.REPLAY, false, null, () =>
        {
            if (!isTutorial)
                new ReplayMainUIAction().Perform();
        }, null, null);
    }

    /// <summary>Tells whoever started the replay that it is over, once.</summary>
    public void CheckReplayEnd()
    {
        if (!IsReplayMode)
            return;
        var observers = replayEndObservers;
        replayEndObservers = null;
        observers?.Invoke();
    }

    public void SetBattleData(Replay replay) => SetBattleData(replay.AttackedPlayer!, replay.VerInfo.rngSeed, replay.StartTime);

    internal void InitializeReplay()
    {
        SetBattleData(Replay!);
        InitializeBattle(Replay!.AttackingPlayer!);
        Loader.OnLoadedObservers += StartBattleAfterLoad;
    }

    private void StartBattleAfterLoad()
    {
        Loader.OnLoadedObservers -= StartBattleAfterLoad;
        StartBattle();
    }
}
