using Tovari.Engine;

namespace Tovari;

/// <summary>Which group of battles a window belongs to.</summary>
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
/// A window between the home base and a battle. They share a header that leads to every kind of battle, and whoever closes the
/// last one without a battle gets his home base back.
/// </summary>
public abstract class BeforeBattleUIView : GUIStackableView
{
    private const string BasePanelName = "SelectBattlePlayerBase";
    private const string ActiveSprite = "button_white_small2_on";
    private const string InactiveSprite = "button_tab";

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

    /// <summary>A battle or replay begins: the windows that close for it leave the field alone.</summary>
    public static bool IsMoveBattle
    {
        get => World.Current.State<Way>().IsMoveBattle;
        set => World.Current.State<Way>().IsMoveBattle = value;
    }

    public abstract BeforeBattleCategory BeforeBattleCategory { get; }

    protected override BGMClips? Music => BGMClips.Explorer;

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableHeader => !UseBasePrefabPath;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => !UseBasePrefabPath;
    protected override bool IsEnableBackground => !UseBasePrefabPath;

    /// <summary>Asked while the view is constructed, like <see cref="UseBaseHeader"/>: answer with a constant.</summary>
    protected virtual bool UseBasePrefabPath => true;

    protected virtual bool UseBaseHeader => true;

    public static bool IsCheckIsBeforeBattleUI(GUIView? view) => view is BeforeBattleUIView or SelectSideStoryAreaUIView;

    public static bool HasBeforeBattleUI() => IsCheckIsBeforeBattleUI(CreatingView) || CreatedViews.Any(IsCheckIsBeforeBattleUI);

    public static bool HasStackableUI() => CreatedViews.Any(static view => view is GUIStackableView);

    /// <summary>After the last such window was closed without a battle.</summary>
    /// <param name="isBack">Left for the window below it, if there is one.</param>
    internal static void RebuildHome(bool isBack)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (IsMoveBattle || session.IsCreatedField || session.IsPrebattleMode || HasBeforeBattleUI())
            return;
        session.StartCreateField(GameMode.BUILD, disableLoader: false, isBack && HasStackableUI() ? LoadingMode.Normal : LoadingMode.FullScreen);
    }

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
        => BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.PlaySideStoryCount, SideStageAdvice.GetWorthwhile(Player).Count());

    /// <summary>Something waits in the league: a battle, a result to see, or the entry itself.</summary>
    public void UpdateTournamentBatch(TournamentSummaryData data)
    {
        var waits = data.HasRound ? data.CanAttack : !data.IsEntry;
        waits |= data.HasResultPopup && !TournamentSummaryDataCache.Instance.IsOpenedResultPop;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.LeagueAttackCount, waits ? 1 : 0);
    }

    /// <summary>Offers the gold that the search for an opponent needs.</summary>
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

    /// <summary>Fills the header. Windows with more in it add theirs.</summary>
    protected virtual void CreateHeader()
    {
        var castle = Player.Field.Castle!;
        UpdateProperties([
            GetGroupRecord(1, BeforeBattleCategory.SingleStage),
            GetGroupRecord(2, BeforeBattleCategory.SideStage),
            GetGroupRecord(3, BeforeBattleCategory.Tournament),
            GetGroupRecord(4, BeforeBattleCategory.MultiBattle),
            GetGroupButton(1, BeforeBattleCategory.SingleStage, OpenMainStory),
            GetGroupButton(2, BeforeBattleCategory.SideStage, static () => SelectSideStoryAreaUIAction.Open()),
            GetGroupButton(3, BeforeBattleCategory.Tournament, static () => TournamentMainUIAction.CreateAndPerform(), castle.IsReleasedLeague && OnlineOnly.IsOpen),
            GetGroupButton(4, BeforeBattleCategory.MultiBattle, OpenFreeBattles, castle.IsReleasedFreeBattle),
        ]);
    }

    protected override void CreateWindow(string path, SceneObject child)
    {
        base.CreateWindow(path, child);
        if (FastFindInChildrenCache(BasePanelName)?.GetComponent<Panel>() is not { } ground)
            return;
        // The ground and its bars lie behind the buttons of the frame. Like these they stand at once: behind contents that fade in is
        // only darkness.
        ground.Depth = -1;
        ground.Transform.SetParent(Window!.Transform, Parenting.KeepLocal);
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
        RebuildHome(isBack);
    }

    /// <summary>Shows a button's face as that of the page that is open, or of another one.</summary>
    protected static GUIViewInfo GetTabRecord(string name, bool isActive) => Picture(name, isActive ? ActiveSprite : InactiveSprite);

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

    private GUIViewInfo GetGroupRecord(int number, BeforeBattleCategory category)
        => GetTabRecord($"Group{number}Background", category == BeforeBattleCategory);

    /// <param name="open">Tells why not when the button isn't enabled.</param>
    private GUIControllerInfo GetGroupButton(int number, BeforeBattleCategory category, Action open, bool isEnabled = true) => new()
    {
        Name = "ButtonGroup" + number,
        Enabled = isEnabled,
        CallDisableButtonEvent = true,
        ClickEvent = _ =>
        {
            if (category != BeforeBattleCategory)
                open();
        },
    };

    private class Way
    {
        public bool IsMoveBattle { get; set; }
    }
}
