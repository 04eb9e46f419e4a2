using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the result of a battle and its rewards, then opens the next screen.</summary>
public class BattleResultUIAction : GUISharedViewAction<BattleResultUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        GameLogicComponent.DestroyBattleScreenUIActionCache();
        View.Create();
        View.Initialize();
        SoundManager.PlayBGM(View.BattleResult.Won ? BGMClips.BattleWin : BGMClips.BattleLose, SoundScene.BATTLE_RESULT, null);
    }
}

public class BattleResultUIView : GUIFixedView
{
    private readonly Rank.RankInfo? rankInfo;
    private bool hasLeftScreen;

    public BattleResultUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.BATTLE_RESULT_SCREEN);
        rankInfo = Rank.GetRankInfo(Player.RankType);
    }

    public BattlePlayer BattlePlayer { get; } = GameEnvironment.GetGameLogicComponent()!.Field!.BattlePlayer!;

    public BattleResult BattleResult => BattlePlayer.BattleResult;

    /// <summary>Whether this was a free battle against another player, which requires a server.</summary>
    public bool IsOnlineFreeBattle => BattlePlayer.BattleMode == BattleMode.Multi && GameLogicComponent.UseNetwork();

    /// <summary>
    /// False for the stages of raids, which can't be retried from here: each battle needs the server's permission, which only the raid map requests.
    /// TargetUser is the id of the stage.
    /// </summary>
    public bool CanTryAgain => AllStoryData.GetCategory(GameLogicComponent.TargetUser) != CampaignData.StageCategory.RaidBossEvent;

    public void Initialize() => RootObject!.GetComponent<BattleResultComponent>()!.Initialize(this);

    /// <summary>Returns the rewards, with those for a fast victory added up per resource.</summary>
    public List<BattleRewardSet> GetRewardList()
    {
        List<BattleRewardSet> rewards = [];
        foreach (var reward in BattleResult.RewardList ?? [])
        {
            var same = reward is { IsClearTimeReward: true, Reward: RewardResource { ResourceType: var type } }
                ? rewards.FindIndex(existing => existing is { IsClearTimeReward: true, Reward: RewardResource resource } && resource.ResourceType == type)
                : -1;
            if (same < 0)
                rewards.Add(reward);
            else
                rewards[same] = rewards[same] with { Reward = Add((RewardResource)rewards[same].Reward, (RewardResource)reward.Reward) };
        }
        return rewards;

        static RewardResource Add(RewardResource a, RewardResource b) => new(a.ResourceType, a.Number + b.Number);
    }

    /// <summary>Whether the player's rank adds a bonus, which is only possible after a victory over another player.</summary>
    public bool IsShowWinBonus() => IsOnlineFreeBattle && BattleResult.Won && rankInfo is { HasReward: true };

    public int GetWinBonus(ResourceType type) => IsShowWinBonus() ? rankInfo!.Bonus.GetWinBonusByResourceType(type) : 0;

    /// <summary>Called when the player clicks after the last phase. Closes the screen and opens the next one.</summary>
    public void CloseAndContinue()
    {
        if (hasLeftScreen)
            return;
        hasLeftScreen = true;
        Close();
        // In single-player battles, TargetUser is the id of the stage.
        if (BattlePlayer.BattleMode != BattleMode.Single)
            GameLogicComponent.ReturnToBuildMode(false, GetReturnAction());
        else if (BattleResult.Won)
            PlayStory(GameLogicComponent.TargetUser);
        else
            ReturnToSelectStage(GameLogicComponent.TargetUser);
    }

    /// <summary>Starts the same stage again, without returning to the map.</summary>
    public void TryAgain()
    {
        var session = GameLogicComponent;
        // The period of the chapter may have ended during the battle.
        if (SelectStageBaseUIView.WarnIfClosed(AllStoryData.GetAreaByStageId(session.TargetUser)))
            return;
        AttackMenuUIAction.CheckOrCreate(Player, RootObject, () =>
        {
            if (!hasLeftScreen)
                hasLeftScreen = session.RetryStage();
        }, null, ignoreCost: false);
    }

    /// <summary>Plays the replay of the battle, then returns to the map.</summary>
    public void ShowReplay()
    {
        if (hasLeftScreen || GameLogicComponent.AttackHistories is not [var latest, ..])
            return;
        var (session, player, previousReplay) = (GameLogicComponent, Player, GameLogicComponent.Replay);
        session.PlayReplay(latest.ReplayId, BattleMode.Single,
            () => session.FinishBuildMainUIOnlyOnceObservers += () => session.CreateReturnToSelectStageUI(player, null));
        // If the replay couldn't be loaded, the session still has the previous one. The player then sees a message and can use the other buttons.
        hasLeftScreen = session.Replay != previousReplay;
    }

    /// <summary>Returns the action to run at home after the battle, such as reopening the list of opponents; null for none.</summary>
    private Action? GetReturnAction() => BattlePlayer.BattleMode switch
    {
        BattleMode.Multi => SelectBattlePlayerUIAction.ReturnFromBattle,
        BattleMode.Tournament => static () => TournamentMainUIAction.CreateAndPerform(),
        BattleMode.League => LeagueMainUIAction.CreateAndPerform,
        _ => null,
    };

    /// <summary>Plays the story that follows a victory, then returns to the selection of stages.</summary>
    private void PlayStory(int stageId)
    {
        GameLogicComponent.FieldComponent?.DestroyDynamicContents();
        StoryManager.TryPerformStoryUtageUIAction(new StoryUtageSettings(AllStoryData.GetStageById(stageId), true), state =>
        {
            GameLogicComponent.SendCampaignStoryReadCommand(true, state);
            ReturnToSelectStage(stageId);
        });
    }

    private void ReturnToSelectStage(int stageId)
    {
        var session = GameLogicComponent;
        if (IsChapterNewlyFinished(stageId))
        {
            session.ReturnToBuildMode(false, () => session.CreateReturnToSelectStageUI(Player, new ChapterFeastUIAction(AllStoryData.GetAreaByStageId(stageId)).Perform));
            return;
        }
        PendingStoryScene.Delete();
        session.ReturnToSelectStageUI(Player, BattleResult.CurrentStars);
    }

    /// <summary>
    /// Whether this victory, and not an earlier one, has finished the chapter. SingleStageInfo still contains the result from before the battle.
    /// </summary>
    private bool IsChapterNewlyFinished(int stageId)
        => BattleResult.Won && ChapterFeastUIAction.IsLastStage(stageId) && GameLogicComponent.SingleStageInfo is { StageResults.IsCleard: false };
}
