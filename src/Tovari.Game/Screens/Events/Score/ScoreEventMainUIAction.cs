/*
 * Runs the main screen of a score event, from the stories before it to the start, continuation and
 * retirement of courses. CreateAndPerform plays unread stories and then opens the screen;
 * OnPerform fetches the player's data and Initialize builds the view, connects the buttons and
 * shows pending results and prizes. UpdatePlayButtons and UpdateResourceGauge derive what can be
 * clicked from the event's phase, the current course and the resource. They have to be called
 * after each change to one of these, as the callbacks for payment, refill, retirement and phase
 * changes do.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The main screen of a score event, where the player starts courses and sees their results.</summary>
public class ScoreEventMainUIAction : GUISharedViewAction<ScoreEventMainUIView>
{
    /// <summary>
    /// The buttons that UpdatePlayButtons disables once the event has ended.
    /// </summary>
    private static readonly string[] PlayButtonNames = ["Course1_Button", "Course2_Button", "Course3_Button", "Continue_Button", "Retire_Button"];

    private readonly int eventId;
    private readonly bool isAfterBattle;

    /// <param name="isAfterBattle">Whether to open the window for the next battle of the course, if there is one.</param>
    public ScoreEventMainUIAction(int eventId, bool isAfterBattle) => (this.eventId, this.isAfterBattle) = (eventId, isAfterBattle);

    /// <param name="isShowRule">Whether to open the rules, too. After the prologue, they open in any case.</param>
    /// <param name="onPerformed">Called when the screen is open, but not if a story is shown first.</param>
    public static void CreateAndPerform(int eventId, bool isAfterBattle, bool isShowRule, Action? onPerformed) =>
        Tovari.GameLogicComponent.Instance!.StartCoroutine(SessionRoutines.WaitForSoundScene(() => ScoreEventPlayerCache.Instance.GetData(eventId, eventPlayer =>
        {
            // Without data for the event nothing opens, and onPerformed isn't called.
            if (eventPlayer == null)
                return;
            var (chapter, stories) = (eventPlayer.Event, Tovari.GameLogicComponent.Instance!.StoryDatabase);
            // Each story ends by calling this method again, so the conditions are checked from the
            // start. With both stories of an ended event unread, the player sees the prologue, the
            // epilogue and then the screen, with the rules open because the first restart set
            // isShowRule.
            if (stories != null && !eventPlayer.IsReadPrologue(stories))
                PlayStory(chapter.PrologueStoryId, () => CreateAndPerform(eventId, isAfterBattle, isShowRule: true, null));
            else if (stories != null && chapter.IsEnd() && !eventPlayer.IsReadEpilogue(stories))
                PlayStory(chapter.EpilogueStoryId, () => CreateAndPerform(eventId, isAfterBattle, isShowRule, null));
            else
                Tovari.GameLogicComponent.Instance.GuaranteeCampaignDataAndExecute(() => Open(eventId, isAfterBattle, isShowRule, onPerformed));
        })));

    /// <summary>
    /// Asks the cache by id and creates the view only when data arrives; with null, no view is
    /// created.
    /// </summary>
    protected override void OnPerform(SceneObject? sender) => ScoreEventPlayerCache.Instance.GetData(eventId, eventPlayer =>
    {
        if (eventPlayer != null)
            Initialize(eventPlayer);
    });

    /// <summary>
    /// The order matters: the background path is set before Create, the view's Initialize stores
    /// the player data that the later view calls read, and the buttons are set up before
    /// UpdatePlayButtons adjusts them.
    /// </summary>
    private void Initialize(ScoreEventPlayer eventPlayer)
    {
        View.SetBackGround(eventPlayer.Event);
        View.Create();
        View.Initialize(eventPlayer);
        InitializeButtons(eventPlayer);
        View.UpdateTotalScoreInofs();
        UpdatePlayButtons(eventPlayer);
        UpdateResourceGauge(eventPlayer);
        EventEndComponent.CallOnPhaseChange(View.RootObject!, eventPlayer.Event, () => OnPhaseChanged(eventPlayer));
        RequestRanks();
        // ShowCourseResult runs first, as it is an argument: a result window is opened before
        // ShowAll is called, and the returned action is left for ShowAll to call after the prizes.
        ScoreEventGotPrizePopupAction.ShowAll(eventPlayer, ShowCourseResult(eventPlayer));
    }

    /// <summary>
    /// Whether the event is open is determined once here. If it ends while the screen is shown,
    /// OnPhaseChanged disables the play buttons and the refill.
    /// </summary>
    private void InitializeButtons(ScoreEventPlayer eventPlayer)
    {
        var chapter = eventPlayer.Event;
        var isOpen = !chapter.IsEnd();
        // Course buttons 1, 2 and 3 start the ranks C, B and A. The ranking button depends on the
        // online features: with them it is disabled during the calculation of the ranking, without
        // them OnlineFeatures supplies the button.
        UpdateProperties([
            Button("ChallengeResourcePlusButton", () => ConfirmRecoveryResource(eventPlayer, null)),
            Button("SummaryButton", static () => EventSummaryUIAction.CreateAndPerform(EventSummaryType.ScoreEvent)),
            Button("PrizeButton", () => ScoreEventPrizeInfoUIAction.CreateAndPerform(eventPlayer)),
            Button("EditTeamButton", MoveSceneToEditTeam),
            OnlineFeatures.AreAvailable
                ? Button("RankingButton", () => OpenRanking(eventPlayer), !chapter.IsAggregating())
                : OnlineFeatures.GetButton("RankingButton", _ => OpenRanking(eventPlayer)),
            Button("SpecialCardsButton", () => ScoreEventSpecialCardsPopupAction.CreateAndPerform(chapter.ScoreBonusSetting)),
            Button("Course1_Button", () => ConfirmPlayCourse(eventPlayer, ScoreEventCourseRank.C, isContinue: false), isOpen),
            Button("Course2_Button", () => ConfirmPlayCourse(eventPlayer, ScoreEventCourseRank.B, isContinue: false), isOpen),
            Button("Course3_Button", () => ConfirmPlayCourse(eventPlayer, ScoreEventCourseRank.A, isContinue: false), isOpen),
            Button("Continue_Button", () => ConfirmContinue(eventPlayer), isOpen),
            Button("Retire_Button", () => ConfirmRetire(eventPlayer), isOpen),
        ]);
    }

    /// <summary>Called when the event ends, and when its final ranking is complete.</summary>
    private void OnPhaseChanged(ScoreEventPlayer eventPlayer)
    {
        UpdatePlayButtons(eventPlayer);
        UpdateResourceGauge(eventPlayer);
        // The ranking can't be opened while it is being calculated.
        UpdateProperties([new GUIControllerInfo { Name = "RankingButton", Enabled = OnlineFeatures.AreAvailable && !eventPlayer.Event.IsAggregating() }]);
        // The ranks are requested again, since the phase of the event has changed.
        RequestRanks();
    }

    private void RequestRanks()
    {
        View.RequestRank("TotalScoreRankLabel", ScoreEventRankingType.TotalScore);
        View.RequestRank("HighScoreRankLabel", ScoreEventRankingType.HighScore);
    }

    private static void OpenRanking(ScoreEventPlayer eventPlayer)
        => ScoreEventRankingUIAction.CreateAndPerform(eventPlayer, ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All);

    /// <summary>
    /// Shows either the course buttons or those for an interrupted course. After the end an
    /// unfinished course no longer counts as interrupted, so the course buttons return, but
    /// disabled. While the ranking is calculated, the aggregating display takes the place of the
    /// end display.
    /// </summary>
    private void UpdatePlayButtons(ScoreEventPlayer eventPlayer)
    {
        var (chapter, course) = (eventPlayer.Event, eventPlayer.CurrentCourseResult);
        var (isAggregating, isEnd) = (chapter.IsAggregating(), chapter.IsEnd());
        var isCourseInterrupted = !isEnd && course != null;
        UpdateProperties([
            Visible("FirstPlayButtons", !isCourseInterrupted),
            Visible("ContinuePlayButtons", isCourseInterrupted),
            Visible("EndDisplay", isEnd && !isAggregating),
            Visible("AggregatingDisplay", isAggregating),
        ]);
        // This method only disables buttons. They were enabled by InitializeButtons if the event
        // was open at that time.
        if (isEnd)
            UpdateProperties(PlayButtonNames.Select(static name => new GUIControllerInfo { Name = name, Enabled = false }));
        if (isCourseInterrupted)
            UpdateProperties([Text("CurrentCourseInfo_title1", $"現在{UIUtils.ToDisplay(course!.Rank)}ステージの途中で中断しています。")]);
    }

    private void UpdateResourceGauge(ScoreEventPlayer eventPlayer)
    {
        // The gauge is refreshed together with the button, so that both reflect the same amount.
        View.RefreshResourceGauge();
        // A refill would be useless after the end of the event.
        var canRefill = !eventPlayer.Event.IsEnd() && !eventPlayer.ChallengeResource.IsMax();
        UpdateProperties([new GUIControllerInfo { Name = "ChallengeResourcePlusButton", Enabled = canRefill }]);
    }

    /// <summary>
    /// Leads to the payment for a new course or for the continuation of an interrupted one. If the
    /// resource doesn't suffice, the refill window comes first and gets this same call as its
    /// callback.
    /// </summary>
    private void ConfirmPlayCourse(ScoreEventPlayer eventPlayer, ScoreEventCourseRank courseRank, bool isContinue)
    {
        if (AttackMenuUIAction.WarnIfMaintenanceIsNear())
            return;
        if (!eventPlayer.HasEnoughPlayCost())
        {
            // The whole method runs again after the refill, so maintenance and cost are checked
            // anew. If the refill was too small, the refill window opens once more.
            ConfirmRecoveryResource(eventPlayer, () => ConfirmPlayCourse(eventPlayer, courseRank, isContinue));
            return;
        }
        // The callback refreshes the buttons and the gauge, which still show the state before the
        // payment.
        ScoreEventPayCostPopupAction.CreateAndPerform(eventPlayer, courseRank, isContinue, () =>
        {
            UpdatePlayButtons(eventPlayer);
            UpdateResourceGauge(eventPlayer);
        });
    }

    /// <param name="callback">The action that the player couldn't pay for, or null. Called after a refill.</param>
    private void ConfirmRecoveryResource(ScoreEventPlayer eventPlayer, Action? callback) =>
        ScoreEventSelectUseItemPopupAction.CreateAndPerform(eventPlayer, () => UpdateResourceGauge(eventPlayer), callback);

    private void ConfirmContinue(ScoreEventPlayer eventPlayer)
    {
        // Without a current course there is nothing to continue, and the click has no effect.
        if (eventPlayer.CurrentCourseResult is not { } course)
            return;
        // IsNeedContinue decides whether the way back into the course leads through the payment.
        // If it is false, the window for the next battle opens directly.
        if (course.IsNeedContinue)
            ConfirmPlayCourse(eventPlayer, course.Rank, isContinue: true);
        else
            ScoreEventConfirmBattlePopupAction.CreateAndPerform(eventPlayer);
    }

    private void ConfirmRetire(ScoreEventPlayer eventPlayer) =>
        MessageBoxUIAction.CreatePopup("リタイア確認", "リタイアしますか？", () => RetireCourse(eventPlayer), MessageBoxType.OkCancel);

    /// <summary>
    /// The local change and the refresh of the buttons run together. If the server refuses, neither
    /// happens, and the course stays as it was.
    /// </summary>
    private void RetireCourse(ScoreEventPlayer eventPlayer) => ScoreEventCommandRunner.Execute(new ScoreEventRetireCourseCommand(eventId), () =>
    {
        eventPlayer.RetireCourse();
        // Has to follow RetireCourse, because the choice of buttons depends on the current course.
        UpdatePlayButtons(eventPlayer);
    });

    /// <summary>
    /// Starts the switch to build mode before opening the team editor.
    /// </summary>
    private void MoveSceneToEditTeam()
    {
        GameLogicComponent.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        new EditTeamUIAction(isTutorialMode: false, -1).Perform();
    }

    /// <summary>Shows a course result that the player hasn't seen yet. Does nothing after the end of the event.</summary>
    /// <returns>An action to call after the prizes have been shown, for example to open the window for the next battle; null for none.</returns>
    private Action? ShowCourseResult(ScoreEventPlayer eventPlayer)
    {
        // After the end, results stay in the queue without being shown, and no further battle is
        // offered.
        if (eventPlayer.Event.IsEnd())
            return null;
        // An unseen result takes precedence over the next battle. Only one is shown each time the
        // screen is initialized: of two in the queue, the second waits for the next time.
        if (eventPlayer.NeedPopupCourseResult.Count > 0)
            return ScoreEventCourseResultPopupAction.CreateAndPerform(eventPlayer);
        // The battle window opens by itself only after a battle, and only if the course can go on
        // without a payment. Otherwise the player has to use the continue button.
        return isAfterBattle && eventPlayer.CurrentCourseResult is { IsNeedContinue: false }
            ? () => ScoreEventConfirmBattlePopupAction.CreateAndPerform(eventPlayer)
            : null;
    }

    /// <summary>
    /// Expects the stories to be dealt with and the campaign data to be loaded; CreateAndPerform
    /// sees to both.
    /// </summary>
    private static void Open(int eventId, bool isAfterBattle, bool isShowRule, Action? onPerformed)
    {
        new ScoreEventMainUIAction(eventId, isAfterBattle).Perform();
        if (isShowRule)
            EventSummaryUIAction.CreateAndPerform(EventSummaryType.ScoreEvent);
        onPerformed?.Invoke();
    }

    private static void PlayStory(int storyId, Action onEnded)
    {
        var settings = new LimitedStoryUtageSettings(storyId, isBattleEnded: false);
        StoryManager.TryPerformStoryUtageUIAction(settings, state =>
        {
            var session = Tovari.GameLogicComponent.Instance!;
            // A story that doesn't exist is marked as read. Otherwise the player could never open the event.
            if (state == StoryEndState.NoStory)
                StoryManager.ReadStory(settings);
            // Counted after the story may have been marked as read, so that the number includes
            // that change.
            session.UpdateUnreadEventStoryCount();
            // Passes on the callback that enters CreateAndPerform again, so the screen is reached
            // by way of build mode.
            session.ReturnToBuildMode(false, onEnded);
        });
    }
}

/// <summary>
/// Displays scores, ranks and the challenge resource. Initialize has to run after Create and before
/// the other public methods except SetBackGround, because they use the player data and the gauge
/// that it stores.
/// </summary>
public class ScoreEventMainUIView : BeforeBattleUIView
{
    private string backGroundTexturePath = "";
    private ScoreEventPlayer eventPlayer = null!;
    private ChallengeResourceGaugeComponent? resourceGauge;

    public ScoreEventMainUIView() => TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_MAIN);

    public override BeforeBattleCategory BeforeBattleCategory => BeforeBattleCategory.Other;

    protected override bool IsEnableHeader => true;
    protected override bool IsEnableFooterGauges => false;
    protected override bool UseBasePrefabPath => false;
    protected override bool UseBaseHeader => false;
    protected override string BackgroundTexturePath => backGroundTexturePath;

    public void SetBackGround(ScoreEventStoryChapter chapter) => backGroundTexturePath = UIUtils.GetBackgroudTexturePath(chapter);

    public void Initialize(ScoreEventPlayer eventPlayer)
    {
        this.eventPlayer = eventPlayer;
        // Inactive objects are searched too, so a hidden gauge is found. If the template has none,
        // the field stays null and RefreshResourceGauge does nothing.
        resourceGauge = FastFindInChildrenCache("ChallengeResource")?.GetComponentInChildren<ChallengeResourceGaugeComponent>(includeInactive: true);
        var chapter = eventPlayer.Event;
        // Both ranks start as "-" and keep it until RequestRank gets an answer.
        UpdateProperties([
            Text("HighScore_Label", $"{UIUtils.ToAmount(eventPlayer.HighEventPoint)}pt"),
            Text("EventTitleLabel", chapter.Title),
            Text("OpenDateLabel", UIUtils.GetEventEndText(chapter.EndDate)),
            Text("TotalScoreRankLabel", "-"),
            Text("HighScoreRankLabel", "-"),
            GetPictureViewInfo("CharacterSprite", UIUtils.GetMainCharaterTexturePath(chapter)),
            GetPictureViewInfo("LogoSprite", UIUtils.GetMainLogoTexturePath(chapter)),
            GetPictureViewInfo("AgitationSprite", UIUtils.GetMainAgitationTexturePath(chapter)),
        ]);
    }

    public void UpdateTotalScoreInofs()
    {
        // In the pair, t1 is the total score that the next reward requires: with 10000 required
        // and 8500 reached, 1500 are missing. The result doesn't go below 0, and "-" means that
        // there is no next reward.
        var missingPoints = eventPlayer.GetNextTotalScoreReward(-1) is { } next ? $"{UIUtils.ToAmount(Math.Max(0, next.t1 - eventPlayer.TotalEventPoint))}pt" : "-";
        UpdateProperties([
            Text("TotalScore_Label", $"{UIUtils.ToAmount(eventPlayer.TotalEventPoint)}pt"),
            Text("NextScoreLabel", missingPoints),
        ]);
    }

    public void RequestRank(string label, ScoreEventRankingType type) => ScoreEventRankingCache.Instance.GetMyRank(
        eventPlayer.EventId, type, ScoreEventRankingFocusType.All, rank =>
        {
            // The answer can arrive after the screen has been closed, when there is no label left
            // to update. A rank below 1 isn't a place in the ranking and is shown as "-".
            if (RootObject.Exists())
                UpdateProperties([Text(label, rank < 1 ? "-" : rank + "位")]);
        });

    public void RefreshResourceGauge()
    {
        if (!resourceGauge.Exists())
            return;
        // The resource has no use after the end, so the gauge is hidden. Before that it is
        // initialized again with the current state of the resource.
        if (eventPlayer.Event.IsEnd())
            resourceGauge.Hide();
        else
            resourceGauge.Initialize(eventPlayer.ChallengeResource);
    }

    /// <summary>
    /// A missing texture is allowed and reaches Picture as null.
    /// </summary>
    private static GUIViewInfo GetPictureViewInfo(string name, string path) => Picture(name, Resources2.Load<Texture>(path, allowNull: true));
}
