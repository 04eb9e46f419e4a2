/*
 * Asks the player to confirm the payment for a course, with a gauge of the resource before and
 * after it. CreateAndPerform builds the action, and OnPerform creates the view before it fills it.
 * The OK button leads to Pay, which chooses between a new course and a resumed one. Both paths
 * hand a command and a callback to ScoreEventCommandRunner. The callback changes the shared
 * eventPlayer first and then calls OpenNextBattle, which relies on that change.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Asks whether to pay for a course, and then starts or resumes it.</summary>
public class ScoreEventPayCostPopupAction : GUISharedViewAction<ScoreEventPayCostPopupView>
{
    private readonly ScoreEventPlayer eventPlayer;
    private readonly ScoreEventCourseRank courseRank;
    private readonly bool isContinue;
    /// <summary>
    /// Lets the caller refresh what it shows of the resource. It runs after the player's record has
    /// changed and before the battle confirmation opens. Null if the caller has nothing to refresh.
    /// </summary>
    private readonly Action? onChangedResource;

    private ScoreEventPayCostPopupAction(ScoreEventPlayer eventPlayer, ScoreEventCourseRank courseRank, bool isContinue, Action? onChangedResource)
    {
        (this.eventPlayer, this.courseRank, this.isContinue, this.onChangedResource) = (eventPlayer, courseRank, isContinue, onChangedResource);
        View.SetTitle(courseRank, isContinue);
        OnClick("OkButton", Pay);
        OnClick("CancelButton", View.Close);
    }

    /// <param name="isContinue">Whether to resume the current course, which was interrupted.</param>
    public static void CreateAndPerform(
        ScoreEventPlayer eventPlayer, ScoreEventCourseRank courseRank, bool isContinue, Action? onChangedResource, SceneObject? sender = null) =>
        new ScoreEventPayCostPopupAction(eventPlayer, courseRank, isContinue, onChangedResource).Perform(sender);

    protected override void OnPerform(SceneObject? sender)
    {
        // Create has to come first, because Initialize looks up labels and gauges among the view's
        // children.
        View.Create();
        View.Initialize(eventPlayer, courseRank, isContinue);
        EventEndComponent.CloseOnEnd(View, eventPlayer);
    }

    private void Pay()
    {
        // The maintenance may have been announced while the dialog was open.
        if (AttackMenuUIAction.WarnIfMaintenanceIsNear())
            return;
        if (isContinue)
            ContinueCourse();
        else
            StartCourse();
    }

    private void StartCourse()
    {
        // The server receives the seed, too, so that it stores the same data for the course.
        var rngSeed = GameEnvironment.GetVokSettings().NextBattleSeed;
        // The record isn't touched here but in the callback, so the course starts locally when the
        // runner calls back. The command and StartCourse must get the same rngSeed, which is why
        // it is read once into a local.
        ScoreEventCommandRunner.Execute(new ScoreEventStartCourseCommand(eventPlayer.EventId, courseRank, rngSeed), () =>
        {
            eventPlayer.StartCourse(courseRank, rngSeed);
            OpenNextBattle();
        });
    }

    private void ContinueCourse()
    {
        // The pattern also matches null, so without a current course, or with one that needs no
        // payment to go on, no command is sent. The battle confirmation then opens directly, and
        // onChangedResource isn't called because nothing was paid.
        if (eventPlayer.CurrentCourseResult is not { IsNeedContinue: true })
        {
            ScoreEventConfirmBattlePopupAction.CreateAndPerform(eventPlayer);
            return;
        }
        ScoreEventCommandRunner.Execute(new ScoreEventContinueCourseCommand(eventPlayer.EventId), () =>
        {
            eventPlayer.ContinueCourse();
            OpenNextBattle();
        });
    }

    /// <summary>
    /// Called from the callbacks after StartCourse or ContinueCourse. An earlier call would
    /// register the notification from the resource as it was before the payment.
    /// </summary>
    private void OpenNextBattle()
    {
        // After the payment, it takes longer until the resource is full.
        LocalNotificationUtilities.TryRegisterScoreEventResourceMax(eventPlayer);
        onChangedResource?.Invoke();
        ScoreEventConfirmBattlePopupAction.CreateAndPerform(eventPlayer);
    }
}

public class ScoreEventPayCostPopupView : GUIPopupView
{
    public ScoreEventPayCostPopupView() => TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_PAY_COST_POPUP);

    public void SetTitle(ScoreEventCourseRank courseRank, bool isContinue) =>
        WindowTitle = UIUtils.ToDisplay(courseRank) + (isContinue ? "を再開します" : "を開始します");

    public void Initialize(ScoreEventPlayer eventPlayer, ScoreEventCourseRank courseRank, bool isContinue)
    {
        // Starting and resuming cost the same, so one constant serves both texts.
        var (cost, course) = (ScoreEventPlayer.PLAY_COURSE_COST, UIUtils.ToDisplay(courseRank));
        var resource = NameUtils.GetDisplayName(ResourceType.ScoreEventResource);
        var text = isContinue
            ? $"ステージの再開には{resource}が{cost}必要です。\n{resource}を{cost}つ使用して{course}を再開します。\nよろしいですか？"
            : $"{resource}を{cost}つ使用して{course}を開始します。\nよろしいですか？";
        UpdateProperty(Text("DescriptionLabel", text));

        ShowGauge("ChallengeResourceFrom", eventPlayer.ChallengeResource);
        ShowGauge("ChallengeResourceTo", eventPlayer.GetResourceAfterPayment());
    }

    /// <summary>
    /// A template without this child, or without a gauge in it, is skipped silently. Inactive
    /// objects are searched too, so a hidden gauge is still filled.
    /// </summary>
    private void ShowGauge(string name, TimedResource resource) =>
        FastFindInChildrenCache(name)?.GetComponentInChildren<ChallengeResourceGaugeComponent>(includeInactive: true)?.Initialize(resource);
}
