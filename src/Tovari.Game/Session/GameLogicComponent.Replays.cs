namespace Tovari;

/// <summary>Starts replays of battles.</summary>
public partial class GameLogicComponent
{
    private readonly BattleLog battleLog;
    private Action? replayEndObservers;

    /// <summary>The replay that is shown, or was shown last.</summary>
    public Replay? Replay { get; private set; }

    /// <summary>The last battles that were fought on this machine without a server, newest first.</summary>
    public List<BattleHistorySummary> AttackHistories => battleLog.Summaries;

    /// <summary>Returns whether this program can replay the battle. With other masters or another build, it could take a different course.</summary>
    public static bool CanReplay(IEqualableReplayVersion? battle)
        => battle?.IsEqualsReplayVersion(Masters.VERSION, ApplicationUtils.GetPlatformType(), ApplicationUtils.GetBuildNumber()) == true;

    /// <summary>Replays a battle from the history, which is stored on this machine if there is no server.</summary>
    /// <param name="mode">The battle's mode. Ignored for stages if there is no server.</param>
    public void PlayReplay(long id, BattleMode mode, Action? replayEndCallback) => PlayReplay(id, mode, Player.Instance!.Id, replayEndCallback);

    /// <param name="replayUserId">Id of the player whose history contains the battle. Ignored without a server.</param>
    /// <inheritdoc cref="PlayReplay(long, BattleMode, Action?)"/>
    public void PlayReplay(long id, BattleMode mode, long replayUserId, Action? replayEndCallback)
    {
        if (UseNetwork())
        {
            WhenAnswered(ExecuteBattleService(new GetReplayCommand(id, replayUserId)), data =>
            {
                if (!CheckVersion(data.Replay!))
                    return;
                BattleMode = mode;
                if (IsSinglePlayer)
                    TargetUser = ReturnSingleStageId;
                ForcePlayReplay(data.Replay!, replayEndCallback);
            });
            return;
        }
        if (battleLog.Load(id) is not { Replay: { } replay } battle)
        {
            TryShowMessageBox("再生失敗", "戦の記録を読み込めませんでした。");
            return;
        }
        if (!CheckVersion(replay))
            return;
        BattleMode = battle.StageId < 0 ? mode : Tovari.BattleMode.Single;
        if (IsSinglePlayer)
            TargetUser = ReturnSingleStageId = battle.StageId;
        ForcePlayReplay(replay, replayEndCallback);
    }

    /// <summary>Plays the replay if <see cref="CheckVersion"/> allows it. With other masters, the battle could take a different course.</summary>
    public void PlayReplay(Replay replay, Action? replayEndCallback)
    {
        if (CheckVersion(replay))
            ForcePlayReplay(replay, replayEndCallback);
    }

    public void ForcePlayReplay(Replay replay, Action? replayEndCallback)
    {
        var isTutorial = Player.Instance!.TutorialData.IsNotOver;
        (Replay, replayEndObservers) = (replay, replayEndCallback);
        Screens.PreventTownRebuild();
        TransitionToMode(GameMode.REPLAY, false, null, () =>
        {
            if (!isTutorial)
                Screens.OpenReplay();
        }, null, null);
    }

    /// <summary>Calls the callback for the end of the replay, but only once.</summary>
    public void CheckReplayEnd()
    {
        if (!IsReplayMode)
            return;
        var observers = replayEndObservers;
        replayEndObservers = null;
        observers?.Invoke();
    }

    public void SetBattleData(Replay replay) => SetBattleData(replay.AttackedPlayer!, replay.VerInfo.rngSeed, replay.StartTime);

    /// <summary>Tries to save a replay as an asset for the tutorial. Always fails, because the game can't write its assets.</summary>
    public void SaveTutorialReplayData(Replay replay)
    {
        if (UseNetwork())
            return;
        replay.SetPlayers(Field!.User!, Field.User!);
        var stream = new MemoryStream();
        if (SerializeUtils.SerializeObject(stream, replay) && !FileUtils.SaveForTextAssetsBytes(GameEnvironment.TUTORIAL_DEFENCE_REPLAY_PATH, stream.ToArray()))
            LogService.LogWarning($"Error when saving tutorial's replay data at [{GameEnvironment.TUTORIAL_DEFENCE_REPLAY_PATH}]!");
    }

    internal void InitializeReplay()
    {
        SetBattleData(Replay!);
        InitializeBattle(Replay!.AttackingPlayer!);
        Loader.OnLoadedObservers += StartBattleAfterLoad;
    }

    /// <summary>Prevents the replay from starting when the loading ends.</summary>
    internal void CancelReplayStart() => Loader.OnLoadedObservers -= StartBattleAfterLoad;

    /// <summary>
    /// Returns whether the replay can be played: always in the tutorial, later only if it was recorded with the current masters. If not, shows a
    /// message.
    /// </summary>
    private static bool CheckVersion(Replay replay)
    {
        if (Player.Instance!.TutorialData.IsNotOver || replay.VerInfo.version == Masters.VERSION)
            return true;
        TryShowMessageBox("再生失敗", "古いリプレイデータは再生できません。");
        return false;
    }

    private void StartBattleAfterLoad()
    {
        CancelReplayStart();
        StartBattle();
    }
}
