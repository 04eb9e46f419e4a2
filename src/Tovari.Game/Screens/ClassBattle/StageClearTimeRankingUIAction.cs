using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the ranking of a stage's fastest players, either the current ranking or the final one of the last prize period.</summary>
public class StageClearTimeRankingUIAction : GUISharedViewAction<StageClearTimeRankingUIView>
{
    private readonly RankingPosition? initialPosition;
    private readonly Action? onPerformed;

    private StageClearTimeRankingUIAction(StageClearTimeRankingUIView.Contents contents, RankingPosition? initialPosition, Action? onPerformed)
    {
        View.DisplayedContents = contents;
        (this.initialPosition, this.onPerformed) = (initialPosition, onPerformed);
    }

    public static void CreateAndPerform(CampaignData.PlaySingleStageInfo stageInfo, SceneObject? sender)
        => CreateAndPerform(stageInfo, null, StageClearTimeRankingUIView.ViewMode.Current, null, sender);

    /// <param name="onPerformed">Called when the window has opened.</param>
    /// <param name="initialPosition">Position in the list to which the player returns after a replay; null otherwise.</param>
    public static void CreateAndPerform(
        CampaignData.PlaySingleStageInfo stageInfo, Action? onPerformed, StageClearTimeRankingUIView.ViewMode viewMode, RankingPosition? initialPosition, SceneObject? sender)
    {
        if (OnlineFeatures.WarnIfOffline())
            return;
        StageClearTimeRankingPrizeCache.Instance.GetStageData(stageInfo.Stage.id, header => GetPrizeData(header, prizes =>
            new StageClearTimeRankingUIAction(new(stageInfo, viewMode, header, prizes), initialPosition, onPerformed).Perform(sender)));
    }

    /// <param name="header">Null while the stage has no prizes.</param>
    /// <param name="callback">Not called after an error.</param>
    public static void GetPrizeData(StageClearTimeRankingPrizeHeaderData? header, Action<StageClearTimeRankingPrizeData?> callback)
    {
        if (header == null)
        {
            callback(null);
            return;
        }
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(session.ExecuteCampaignService(new GetStageClearTimeRankingPrizeDataCommand(header.StageId, header.SnapshotVersion)), callback);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(initialPosition);
        onPerformed?.Invoke();
    }
}

public class StageClearTimeRankingUIView : RankingUIView
{
    public StageClearTimeRankingUIView() : base(RankingScrollItemComponent.ValueType.ClearTime)
        => TemplatePathList.Add(GUITemplatePaths.STAGE_CLEAR_RANKING_HEADER);

    public enum ViewMode : byte
    {
        Current,

        /// <summary>Not used. The prizes have a separate window.</summary>
        Prize,

        /// <summary>The ranking at the end of the last prize period.</summary>
        Snapshot,
    }

    /// <summary>The data with which the window opens.</summary>
    /// <param name="Header">Null while the stage has no prizes. <paramref name="Prizes"/> is null then, too.</param>
    public sealed record Contents(
        CampaignData.PlaySingleStageInfo StageInfo, ViewMode Mode, StageClearTimeRankingPrizeHeaderData? Header, StageClearTimeRankingPrizeData? Prizes);

    public Contents DisplayedContents { get; set; } = null!;

    public void Initialize(RankingPosition? initialPosition)
    {
        var (stage, header) = (DisplayedContents.StageInfo.Stage, DisplayedContents.Header);
        FastFindInChildrenCache("StageClearTimeRankingHeader")!.GetComponentInChildren<StageClearTimeRankingHeaderComponent>(includeInactive: true)!.Initialize(this);
        UpdateProperties([
            Visible("HeaderBackGround", header == null),
            Visible("SeasonBackGround", false),
            Visible("RankingHeaderButtons", false),
            Visible("RateIcon", false),
            Text("RateTitle", "タイム"),
            Text("HeaderLabel_Main", GetAreaName(stage)),
            Text("HeaderLabel_Sub", "　" + stage.name),
            Button("HelpButton", static () => new GUIWebViewAction(URLType.Help_Story_Time).Perform()),
        ]);
        SetInitialPosition(initialPosition);
        StageClearTimeRankingCache.Instance.GetData(stage.id, DisplayedContents.Mode == ViewMode.Snapshot ? header?.SnapshotVersion ?? 0 : 0, forceUseCache: false, Show);
    }

    protected override long GetValue(RankingUserData user) => ((StageClearTimeRankingUserData)user).ClearTime;

    protected override string FormatValue(RankingUserData ownData) => UIUtils.ToBattleTimeFrameString((int)GetValue(ownData));

    protected override Action? GetReplay(RankingUserData user, RankingPosition position)
    {
        var (row, stageInfo, mode) = ((StageClearTimeRankingUserData)user, DisplayedContents.StageInfo, DisplayedContents.Mode);
        return GameLogicComponent.CanReplay(row)
            ? () => RankingReplay.Play(stageInfo.Stage.id, stageInfo.SelectedCard, row.ReplayId, row.UserId,
                () => StageClearTimeRankingUIAction.CreateAndPerform(stageInfo, null, mode, position, null))
            : null;
    }

    /// <summary>Returns the name of the stage's area or, for a side story, of its hero.</summary>
    private static string GetAreaName(CampaignData.Stage stage)
    {
        var area = AllStoryData.GetAreaByStageId(stage.id);
        return stage.stageCategory == CampaignData.StageCategory.SideStory
            ? SelectSideStoryStageUIView.GetDisplayAreaName(SideStoryData.GetCardType(area, stage), false)
            : area.Name;
    }
}

/// <summary>The buttons for the current ranking, the prizes and the previous ranking. Hidden while the stage has no prizes.</summary>
public class StageClearTimeRankingHeaderComponent : Component
{
    [TemplateField] private VKUIButtonComponent currentRankingButton;
    [TemplateField] private SpriteWidget currentRankingButtonOn;
    [TemplateField] private VKUIButtonComponent prizeButton;
    [TemplateField] private VKUIButtonComponent? prevRankingButton;
    [TemplateField] private SpriteWidget prevRankingButtonOn;

    public void Initialize(StageClearTimeRankingUIView view)
    {
        var contents = view.DisplayedContents;
        SceneObject.SetActive(contents.Header != null);
        if (contents.Header == null)
            return;
        prevRankingButton!.IsEnabled = contents.Header.IsClosed;
        currentRankingButtonOn.SceneObject.SetActive(contents.Mode == StageClearTimeRankingUIView.ViewMode.Current);
        prevRankingButtonOn.SceneObject.SetActive(contents.Mode == StageClearTimeRankingUIView.ViewMode.Snapshot);
        AddOpenHandler(currentRankingButton, StageClearTimeRankingUIView.ViewMode.Current);
        AddOpenHandler(prevRankingButton, StageClearTimeRankingUIView.ViewMode.Snapshot);
        prizeButton.ClickEvent += _ => StageClearTimeRankingPrizeUIAction.CreateAndPerform(contents.StageInfo, contents.Header, contents.Prizes);

        // The new window replaces this one, because it has the same type.
        void AddOpenHandler(VKUIButtonComponent button, StageClearTimeRankingUIView.ViewMode mode)
        {
            if (mode != contents.Mode)
                button.ClickEvent += _ => StageClearTimeRankingUIAction.CreateAndPerform(contents.StageInfo, null, mode, null, null);
        }
    }
}
