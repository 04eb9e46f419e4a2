using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how the battle ended and what it brought, and leads on from there.</summary>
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
    private bool isLeft;

    public BattleResultUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.BATTLE_RESULT_SCREEN);
        rankInfo = Rank.GetRankInfo(Player.RankType);
    }

    public BattlePlayer BattlePlayer { get; } = GameEnvironment.GetGameLogicComponent()!.Field!.BattlePlayer!;

    public BattleResult BattleResult => BattlePlayer.BattleResult;

    /// <summary>A free battle against another player: without a server there are none.</summary>
    public bool IsMatch => BattlePlayer.BattleMode == BattleMode.Multi && GameLogicComponent.UseNetwork();

    /// <summary>Each battle of a raid begins on its map: the server must let the player in.</summary>
    public bool CanTryAgain => AllStoryData.GetCategory(GameLogicComponent.TargetUser) != CampaignData.StageCategory.RaidBossEvent;

    public void Initialize() => RootObject!.GetComponent<BattleResultComponent>()!.Initialize(this);

    /// <summary>What a fast victory brings is one reward for each kind, however many times it beat.</summary>
    public List<BattleRewardSet> GetRewardList()
    {
        List<BattleRewardSet> rewards = [];
        foreach (var reward in BattleResult.RewardList ?? [])
        {
            var same = reward is { IsForTime: true, Reward: RewardResource { ResourceType: var type } }
                ? rewards.FindIndex(known => known is { IsForTime: true, Reward: RewardResource resource } && resource.ResourceType == type)
                : -1;
            if (same < 0)
                rewards.Add(reward);
            else
                rewards[same] = rewards[same] with { Reward = Add((RewardResource)rewards[same].Reward, (RewardResource)reward.Reward) };
        }
        return rewards;

        static RewardResource Add(RewardResource a, RewardResource b) => new(a.ResourceType, a.Number + b.Number);
    }

    /// <summary>Ranks pay for victories over other players.</summary>
    public bool IsShowWinBonus() => IsMatch && BattleResult.Won && rankInfo is { HasReward: true };

    public int GetWinBonus(ResourceType type) => IsShowWinBonus() ? rankInfo!.Bonus.GetWinBonusByResourceType(type) : 0;

    /// <summary>The player has seen everything. A close for another reason, such as a change of mode, leads nowhere.</summary>
    public void Leave()
    {
        if (isLeft)
            return;
        isLeft = true;
        Close();
        if (BattlePlayer.BattleMode != BattleMode.Single)
            GameLogicComponent.ReturnToBuildMode(false, GetWayOn());
        else if (BattleResult.Won)
            TellStory(GameLogicComponent.TargetUser);
        else
            ReturnToSelectStage(GameLogicComponent.TargetUser);
    }

    /// <summary>The same stage once more, without the way over the map.</summary>
    public void TryAgain()
    {
        var session = GameLogicComponent;
        // It may have ended during the battle.
        if (SelectStageBaseUIView.RefusesAfterEnd(AllStoryData.GetAreaByStageId(session.TargetUser)))
            return;
        AttackMenuUIAction.CheckOrCreate(Player, RootObject, () =>
        {
            if (!isLeft)
                isLeft = session.SetupStageAgain();
        }, null, ignoreCost: false);
    }

    /// <summary>How the battle went, and then the map.</summary>
    public void ShowReplay()
    {
        if (isLeft || GameLogicComponent.AttackHistories is not [var latest, ..])
            return;
        var (session, player, former) = (GameLogicComponent, Player, GameLogicComponent.Replay);
        session.PlayReplay(latest.ReplayId, BattleMode.Single,
            () => session.FinishBuildMainUIOnlyOnceObservers += () => session.CreateReturnToSelectStageUI(player, null));
        // What can't be read is told, and the other ways on stay open.
        isLeft = session.Replay != former;
    }

    /// <summary>Battles begin and end on the same screens.</summary>
    private Action? GetWayOn() => BattlePlayer.BattleMode switch
    {
        BattleMode.Multi => SelectBattlePlayerUIAction.Return,
        BattleMode.Tournament => static () => TournamentMainUIAction.CreateAndPerform(),
        BattleMode.League => LeagueMainUIAction.CreateAndPerform,
        _ => null,
    };

    /// <summary>Only victories carry the story on.</summary>
    private void TellStory(int stageId)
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
        if (IsChapterFinished(stageId))
        {
            session.ReturnToBuildMode(false, () => session.CreateReturnToSelectStageUI(Player, new ChapterFeastUIAction(AllStoryData.GetAreaByStageId(stageId)).Perform));
            return;
        }
        UntoldStory.Forget();
        session.ReturnToSelectStageUI(Player, BattleResult.CurrentStars);
    }

    /// <summary>With this victory, and not with an earlier one.</summary>
    private bool IsChapterFinished(int stageId)
        => BattleResult.Won && ChapterFeastUIAction.IsLastStage(stageId) && GameLogicComponent.SingleStageInfo is { StageResults.IsCleard: false };
}
