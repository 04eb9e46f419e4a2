/*
 * Opens the window that precedes each battle of a score event course and starts that battle.
 * CreateAndPerform builds the action once the campaign data is there; its constructor hands the
 * player's event data and the running course to the view, and OnPerform then creates and fills the
 * window. The view derives the number of the next stage from the count of stored stage results, so
 * there is no separate counter to keep in step. The attack button leads through Attack and
 * RequestBattle to SetUpBattleInternal, which writes the stage into the session before the battle
 * is set up.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the next battle of a course and the player's team before the battle begins.</summary>
public class ScoreEventConfirmBattlePopupAction : GUISharedViewAction<ScoreEventConfirmBattlePopupView>
{
    private readonly ScoreEventPlayer eventPlayer;
    /// <summary>
    /// A course must be in progress when the action is constructed. Without one CurrentCourseResult
    /// is null, and SetBackGround fails when it reads the rank.
    /// </summary>
    private readonly ScoreEventCourseResult currentResult;

    public ScoreEventConfirmBattlePopupAction(ScoreEventPlayer eventPlayer)
    {
        (this.eventPlayer, currentResult) = (eventPlayer, eventPlayer.CurrentCourseResult!);
        View.SetBackGround(eventPlayer, currentResult);
        OnClick("AttackButton", Attack);
        OnClick("EditTeamButton", static () => new EditTeamUIAction(false, -1).Perform());
        // StageNumber is read at the click, so the popup gets the stage that is next at that
        // moment.
        OnClick("GradeInfoButton", () => ScoreEventGradeInfoPopupAction.CreateAndPerform(eventPlayer.Event, currentResult.Rank, View.StageNumber));
    }

    /// <summary>
    /// The action is constructed inside the callback, so the current course is read when the
    /// callback runs and not when this method is called.
    /// </summary>
    public static void CreateAndPerform(ScoreEventPlayer eventPlayer, SceneObject? sender = null) =>
        Tovari.GameLogicComponent.Instance!.GuaranteeCampaignDataAndExecute(() => new ScoreEventConfirmBattlePopupAction(eventPlayer).Perform(sender));

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }

    /// <summary>Creates the stage data that the session stores for the battle.</summary>
    protected virtual CampaignData.PlaySingleStageInfo GetPlaySingleStageInfo(CampaignData.Stage stage) =>
        new(stage, null!, null, Player.Instance!.StageResults.GetResult(stage.id));

    /// <summary>
    /// The event can end while the window is open, so the end is checked again at the click. In
    /// that case a message appears and the window goes back without touching the session.
    /// </summary>
    private void Attack()
    {
        if (!eventPlayer.Event.IsEnd())
        {
            RequestBattle();
            return;
        }
        MessageBoxUIAction.CreatePopup("イベント期間外", eventPlayer.Event.Title + "は既に終了しています");
        View.Back();
    }

    private void RequestBattle() => AttackMenuUIAction.CheckOrCreate(Player.Instance!, View.RootObject, () =>
    {
        // Keeps the cards whose type has a challenge voice. A type that is on two cards is in the
        // list twice.
        var voices = Player.Instance!.SelectedTeam.CardList.Select(static card => card.Type)
            .Where(static type => SoundManager.IsContainsUnitSE(type, UnitSEType.EventChallenge)).ToList();
        // A team without such a voice starts silently; there would be nothing to pick from an
        // empty list.
        if (voices.Count > 0)
            SoundManager.PlayUnitSE(RandomUtils.GetFromEnumerableNonSync(voices), UnitSEType.EventChallenge, null);
        SetUpBattleInternal();
    }, closePopupCallback: null, ignoreCost: true);

    private void SetUpBattleInternal()
    {
        BeforeBattleUIView.IsMoveBattle = true;
        // The current story must exist here, whereas Initialize copes with a missing one by
        // showing an empty title.
        var (session, stage) = (GameLogicComponent, AllStoryData.GetStageById(eventPlayer.GetCurrentStory()!.Id));
        session.TargetUser = session.ReturnSingleStageId = stage.id;
        session.SingleStageInfo = GetPlaySingleStageInfo(stage);
        // SetupBattle gets only the mode, so the stage's id and its info have to be in the session
        // before this call.
        session.SetupBattle(BattleMode.Single, isRevenge: false);
    }
}

/// <summary>
/// Shows the next stage, the progress of the course and the team. SetBackGround has to be called
/// first: until then the event data and the course are null, and StageNumber can't be calculated.
/// </summary>
public class ScoreEventConfirmBattlePopupView : GUIStackableView
{
    /// <summary>Number of slots in a team, including empty and locked ones.</summary>
    private const int SLOT_COUNT = 7;

    private string backGroundTexturePath = "";
    private ScoreEventPlayer eventPlayer = null!;
    private ScoreEventCourseResult currentResult = null!;

    public ScoreEventConfirmBattlePopupView() => TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_BATTLE_CONFIRM);

    /// <summary>Number of the next stage, from 1.</summary>
    public int StageNumber => currentResult.StageResults.Count + 1;

    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;
    protected override string BackgroundTexturePath => backGroundTexturePath;

    /// <summary>
    /// Sets the title once, with the stage number of this moment: with two stored stage results it
    /// names stage 3. Initialize doesn't renew it.
    /// </summary>
    public void SetBackGround(ScoreEventPlayer eventPlayer, ScoreEventCourseResult currentResult)
    {
        (this.eventPlayer, this.currentResult) = (eventPlayer, currentResult);
        backGroundTexturePath = UIUtils.GetBackgroudTexturePath(eventPlayer.Event);
        WindowTitle = $"{UIUtils.ToDisplay(currentResult.Rank)} ステージ{StageNumber}に挑戦";
    }

    /// <summary>
    /// Runs after the window is created and again on each return to it, so it has to stay
    /// repeatable.
    /// </summary>
    public void Initialize()
    {
        // The best result comes from the player's stored results for this rank, not from the
        // running course. If the rank or the stage is missing there, "- pt" is shown.
        var best = eventPlayer.CourseResults.GetValueOrDefault(currentResult.Rank)?.GetStageResult(StageNumber);
        UpdateProperties([
            Text("StageName", eventPlayer.GetCurrentStory()?.Title ?? ""),
            Text("Highscore", best == null ? "- pt" : $"{UIUtils.ToAmount(best.TotalBattleScore)}pt"),
            Text("Score_Total", $"{UIUtils.ToAmount(eventPlayer.TotalEventPoint)}pt"),
        ]);
        for (var stage = 1; stage <= ScoreEventStoryChapter.STAGE_COUNT; stage++)
            SetProgressViewInfo(stage);
        SetStageGrade(1);
        SetStageGrade(2);
        SetGeneral(Player.CurrentTeamGeneral(), Player);
        SetDeck(Player.SelectedTeam);
    }

    /// <summary>
    /// The team editor can be opened from this window, so the general and the cards are read again
    /// on return.
    /// </summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        Initialize();
    }

    /// <summary>
    /// If stage 3 is next, stages 1 and 2 show their medals, stage 3 is marked as active and
    /// selected, and later stages show no medal. Their sprite name falls back to 0 stars, but it
    /// stays hidden.
    /// </summary>
    private void SetProgressViewInfo(int stage) => UpdateProperties([
        new GUIViewInfo { Name = $"Progress_{stage}_IsCleared", SpriteName = stage == StageNumber ? "story_button_active" : "story_button" },
        new GUIViewInfo
        {
            Name = $"Progress_{stage}_Medal",
            SpriteName = "story_medal_" + (currentResult.GetStageResult(stage)?.Star ?? 0),
            Visible = stage < StageNumber,
        },
        Visible($"Progress_{stage}_IsSelected", stage == StageNumber),
    ]);

    private void SetStageGrade(int stage)
    {
        var result = currentResult.GetStageResult(stage);
        // The grade comes from the battle score of the stage. Without a result the sprite name is
        // empty, and the NoGrade element is shown in place of the icon.
        var grade = result == null
            ? ""
            : UIUtils.ToSmallIconSpriteName(eventPlayer.Event.GradeSetting.GetStageInfo(currentResult.Rank, stage)!.GetGradeBonus(result.TotalBattleScore).t1);
        UpdateProperties([
            new GUIViewInfo { Name = "Grade_Stage" + stage, SpriteName = grade, Visible = result != null },
            Visible("NoGrade_Stage" + stage, result == null),
        ]);
    }

    private void SetGeneral(General general, Player player) => UpdateProperties([
        Text("GeneralName", general.Type.Name),
        Text("GeneralLevelLabel", general.Level.ToString()),
        Text("GeneralMaxLevelLabel", general.Type.MaxLevel.ToString()),
        Text("GeneralHpLabel", UIUtils.ToAmount(general.MaxHp(player))),
    ]);

    private void SetDeck(Team? team)
    {
        var grid = RootObject!.GetComponentInNamedChild<Grid>("CardsGrid", includeInactive: true)!;
        UIUtils.Clear(grid);
        for (var slot = 0; slot < SLOT_COUNT; slot++)
        {
            // With 3 cards and a MaxCards of 5, slots 0 to 2 show cards, 3 and 4 are blank, and 5
            // and 6 are locked. Without a team both comparisons with null are false, so all slots
            // are blank.
            if (slot < team?.CardList.Count)
                AddCard(grid, team.CardList[slot]);
            else if (slot >= team?.MaxCards)
                UIUtils.AddCardBoxLock(grid);
            else
                UIUtils.AddCardBoxBlank(grid);
        }
        grid.Reposition();
    }

    private void AddCard(Grid grid, Card card)
    {
        var square = UIUtils.AddCardBoxElement(grid, card, UIUtils.GetTemplatePath(card, isBattleResult: false), "レベル" + card.Level);
        // Cards that the event treats as special get an additional template on top of their
        // square.
        if (eventPlayer.Event.ScoreBonusSetting.IsSpecial(card.Type))
            UIUtils.AddTemplate(square.GetComponentInChildren<SquareCardComponent>()!, GUITemplatePaths.SCORE_EVENT_BATTLE_CONFIRM_SCROLL_ITEM_ADDON);
    }
}
