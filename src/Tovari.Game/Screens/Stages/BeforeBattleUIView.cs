using Tovari.Engine;

namespace Tovari;

/// <summary>The kind of battles to which a window belongs.</summary>
public enum BeforeBattleCategory
{
    SingleStage,
    SideStage,
    Tournament,
    MultiBattle,
    Other,
    LimitedStage,
}

/// <summary>
/// Base class of the windows that lead from the home base to a battle. Most of them have a header with buttons for the kinds of battles. When the
/// last of these windows closes and no battle starts, the home base is rebuilt if an earlier battle or replay has removed it.
/// </summary>
public abstract class BeforeBattleUIView : GUIStackableView
{
    private const string BackgroundPanelName = "SelectBattlePlayerBase";
    private const string ActiveTabSprite = "button_white_small2_on";
    private const string InactiveTabSprite = "button_tab";

    private bool isBack;

    protected BeforeBattleUIView()
    {
        IsMoveBattle = false;
        if (UseBasePrefabPath)
            TemplatePathList.Add(GUITemplatePaths.SELECT_BATTLE_BASE);
        if (UseBaseHeader)
            TemplatePathList.Add(GUITemplatePaths.SELECT_BATTLE_BASE_HEADER);
        UpdateBatches();
    }

    /// <summary>Whether a battle or replay has started, so that closing windows must not rebuild the home base. Reset by the constructor.</summary>
    public static bool IsMoveBattle
    {
        get => World.Current.State<BattleTransitionState>().IsMoveBattle;
        set => World.Current.State<BattleTransitionState>().IsMoveBattle = value;
    }

    public abstract BeforeBattleCategory BeforeBattleCategory { get; }

    protected override BGMClips? Music => BGMClips.Explorer;

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableHeader => !UseBasePrefabPath;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => !UseBasePrefabPath;
    protected override bool IsEnableBackground => !UseBasePrefabPath;

    /// <summary>Read by the constructor, like <see cref="UseBaseHeader"/>: overrides must return a constant.</summary>
    protected virtual bool UseBasePrefabPath => true;

    protected virtual bool UseBaseHeader => true;

    public static bool IsCheckIsBeforeBattleUI(GUIView? view) => view is BeforeBattleUIView or SelectSideStoryAreaUIView;

    public static bool HasBeforeBattleUI() => IsCheckIsBeforeBattleUI(CreatingView) || CreatedViews.Any(IsCheckIsBeforeBattleUI);

    public static bool HasStackableUI() => CreatedViews.Any(static view => view is GUIStackableView);

    /// <summary>Rebuilds the home base if it doesn't exist, unless a battle is starting or a window that leads to one is open.</summary>
    /// <param name="isBack">Whether the player has used the back button.</param>
    internal static void RebuildHomeIfNeeded(bool isBack)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (IsMoveBattle || session.IsCreatedField || session.IsPrebattleMode || HasBeforeBattleUI())
            return;
        session.StartCreateField(GameMode.BUILD, disableLoader: false, isBack && HasStackableUI() ? LoadingMode.Normal : LoadingMode.FullScreen);
    }

    /// <summary>Updates the badges of the buttons for the main story and the side stories.</summary>
    public void UpdateBatches()
    {
        var (player, story) = (Player, SinglePlayerData.Instance);
        var isNew = story.IsOpenedLatestStage(player) && story.HasNotPlayStory(player);
        if (isNew)
            player.NotPlaySingleStageId = story.GetLatestStage(player)!.Id;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.PlaySingleStageCount, isNew ? 1 : 0);
        UpdatePlaySideStoryBatch();
    }

    public void UpdatePlaySideStoryBatch()
        => BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.PlaySideStoryCount, SideStageAdvice.GetWinnableStageIds(Player).Count());

    /// <summary>Shows a badge if the player can do something in the tournament: register, fight a battle or see a result.</summary>
    public void UpdateTournamentBatch(TournamentSummaryData data)
    {
        var hasAction = data.HasRound ? data.CanAttack : !data.IsEntry;
        hasAction |= data.HasResultPopup && !TournamentSummaryDataCache.Instance.IsOpenedResultPop;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.LeagueAttackCount, hasAction ? 1 : 0);
    }

    /// <summary>Offers to buy the resources that the player lacks for a search for opponents.</summary>
    public void VisibleNeedMoreResource()
    {
        LogService.Log("Don't have enough money.");
        var cost = Player.CalculateSearchBattleTargetsResource();
        var shortage = new NeedMoreResourceUIAction(cost.Type, cost.Amount, Player.Resources.GetResourceAmountByType(cost.Type));
        shortage.CallNextActionEvent += ResourceBuyOkAction;
        shortage.CallCancelActionEvent += ResourceBuyCancelAction;
        shortage.Perform(RootObject);
    }

    protected virtual void ResourceBuyOkAction()
    {
    }

    protected virtual void ResourceBuyCancelAction()
    {
    }

    /// <summary>Fills the header. Overrides add the elements of their window.</summary>
    protected virtual void CreateHeader()
    {
        var castle = Player.Field.Castle!;
        UpdateProperties([
            GetGroupBackgroundViewInfo(1, BeforeBattleCategory.SingleStage),
            GetGroupBackgroundViewInfo(2, BeforeBattleCategory.SideStage),
            GetGroupBackgroundViewInfo(3, BeforeBattleCategory.Tournament),
            GetGroupBackgroundViewInfo(4, BeforeBattleCategory.MultiBattle),
            GetGroupButton(1, BeforeBattleCategory.SingleStage, OpenMainStory),
            GetGroupButton(2, BeforeBattleCategory.SideStage, static () => SelectSideStoryAreaUIAction.Open()),
            GetGroupButton(3, BeforeBattleCategory.Tournament, static () => TournamentMainUIAction.CreateAndPerform(), castle.IsReleasedLeague && OnlineFeatures.AreAvailable),
            GetGroupButton(4, BeforeBattleCategory.MultiBattle, OpenFreeBattles, castle.IsReleasedFreeBattle),
        ]);
    }

    protected override void CreateWindow(string path, SceneObject child)
    {
        base.CreateWindow(path, child);
        if (FastFindInChildrenCache(BackgroundPanelName)?.GetComponent<Panel>() is not { } background)
            return;
        // Puts the background behind the window's buttons, and makes it a child of the window itself. Otherwise it would fade in with the contents,
        // and the screen would be dark at first.
        background.Depth = -1;
        background.Transform.SetParent(Window!.Transform, Parenting.KeepLocalTransform);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CreateHeader();
        TournamentSummaryDataCache.Instance.UpdateToExecute(UpdateTournamentBatch);
    }

    protected override void OnBack()
    {
        base.OnBack();
        isBack = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        RebuildHomeIfNeeded(isBack);
    }

    /// <summary>Returns the background for a tab's button, depending on whether the tab is open.</summary>
    protected static GUIViewInfo GetTabBackgroundViewInfo(string name, bool isActive) => Picture(name, isActive ? ActiveTabSprite : InactiveTabSprite);

    private void OpenMainStory() => GameLogicComponent.GuaranteeCampaignDataAndExecute(static () => new SelectStageUIAction().Perform());

    internal static void OpenFreeBattles()
    {
        var castle = Player.Instance!.Field.Castle!;
        if (castle.IsReleasedFreeBattle)
        {
            new SelectEvolutionMaterialTypeUIAction().Perform();
            return;
        }
        var level = CastleMaster.GetReleaseFreeBattleLevel(castle.MapElementMasterType) + 1;
        new NotificationLabelUIAction(UIStrings.Get("FREE_BATTLE_PLEASE_UPGRADE_CASTLE", level), UIUtils.WARNING_COLOR).Perform();
    }

    private GUIViewInfo GetGroupBackgroundViewInfo(int number, BeforeBattleCategory category)
        => GetTabBackgroundViewInfo($"Group{number}Background", category == BeforeBattleCategory);

    /// <param name="onClick">Opens the battles of the category, or shows why the button is disabled.</param>
    private GUIControllerInfo GetGroupButton(int number, BeforeBattleCategory category, Action onClick, bool isEnabled = true) => new()
    {
        Name = "ButtonGroup" + number,
        Enabled = isEnabled,
        CallDisableButtonEvent = true,
        ClickEvent = _ =>
        {
            if (category != BeforeBattleCategory)
                onClick();
        },
    };

    private class BattleTransitionState
    {
        public bool IsMoveBattle { get; set; }
    }
}
