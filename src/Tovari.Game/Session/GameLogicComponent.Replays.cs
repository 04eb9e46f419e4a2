namespace Tovari;

/// <summary>Battles that are watched once more.</summary>
public partial class GameLogicComponent
{
    private readonly BattleLog battleLog;
    private Action? replayEndObservers;

    /// <summary>The replay that is shown, or was shown last.</summary>
    public Replay? Replay { get; private set; }

    /// <summary>The battles that this player fought, newest first.</summary>
    public List<BattleHistorySummary> AttackHistories => battleLog.Summaries;

    /// <summary>Whether this program can show a battle that is stored somewhere: other masters, or another build, would make another one of it.</summary>
    public static bool CanReplay(IEqualableReplayVersion? battle)
        => battle?.IsEqualsReplayVersion(Masters.VERSION, ApplicationUtils.GetPlatformType(), ApplicationUtils.GetBuildNumber()) == true;

    /// <summary>Shows a battle of the histories. Without a server they are kept on this machine.</summary>
    /// <param name="mode">That of a battle against another player; a stage is known as one.</param>
    public void PlayReplay(long id, BattleMode mode, Action? replayEndCallback) => PlayReplay(id, mode, Player.Instance!.Id, replayEndCallback);

    /// <param name="replayUserId">In whose history the battle stands. Only a server knows those of others.</param>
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

    /// <summary>Other masters would make another battle of it, so only one of this version is played.</summary>
    public void PlayReplay(Replay replay, Action? replayEndCallback)
    {
        if (CheckVersion(replay))
            ForcePlayReplay(replay, replayEndCallback);
    }

    public void ForcePlayReplay(Replay replay, Action? replayEndCallback)
    {
        var isTutorial = Player.Instance!.TutorialData.IsNotOver;
        (Replay, replayEndObservers) = (replay, replayEndCallback);
        Screens.BeginReplay();
        TransitionToMode(GameMode.REPLAY, false, null, () =>
        {
            if (!isTutorial)
                Screens.OpenReplay();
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

    /// <summary>Makes a replay the one that the tutorial shows. Both sides are played by the base on the field.</summary>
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

    /// <summary>For a replay that can't be shown.</summary>
    internal void ForgetReplayStart() => Loader.OnLoadedObservers -= StartBattleAfterLoad;

    /// <summary>Tells the player when a replay is too old.</summary>
    private static bool CheckVersion(Replay replay)
    {
        if (Player.Instance!.TutorialData.IsNotOver || replay.VerInfo.version == Masters.VERSION)
            return true;
        TryShowMessageBox("再生失敗", "古いリプレイデータは再生できません。");
        return false;
    }

    private void StartBattleAfterLoad()
    {
        ForgetReplayStart();
        StartBattle();
    }
}
