using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the remaining time of the current round, and refreshes the tournament's screen when a round or the registration has begun or ended.
/// </summary>
public class TournamentRoundTimerComponent : Component
{
    /// <summary>
    /// Delay after a change, such as the end of a round, before the screen requests new data. The server evaluates the round first.
    /// </summary>
    private static readonly TimeSpan EvaluationTime = TimeSpan.FromSeconds(3);

    private Label? remainingTimeLabel;
    private TournamentRound? round;
    private DateTime refreshTime;
    private Action? refresh;
    private int displayedSeconds;

    /// <param name="refresh">Called once, when new data is needed. Must request the data and call this method again.</param>
    public void RefreshAtNextChange(TournamentCurrentData data, Action refresh)
    {
        this.refresh = refresh;
        remainingTimeLabel ??= SceneObject.GetComponentsInChildren<Label>(true).First(static label => label.SceneObject.Name == "RoundRemainingLabel");
        round = data.LastRound is { IsFinished: false } running ? running : null;
        var now = TimeService.UtcNow;
        DateTime[] changeTimes = round == null ? [data.EntryStartDate, data.EntryEndDate, data.RoundStartDate] : [round.EndDate];
        // If all these times have passed, the server is still evaluating, so the screen requests the data again soon.
        refreshTime = changeTimes.Where(time => time > now).DefaultIfEmpty(now + EvaluationTime).Min() + EvaluationTime;
    }

    protected override void OnUpdate()
    {
        var now = TimeService.UtcNow;
        if (round is { IsEnd: false })
            UIUtils.TrySetRemainingTimeLabel(remainingTimeLabel!, round.EndDate - now, ref displayedSeconds, TimeLabelStyle.Standard, true);
        // Waits until dialogs are closed: the settings, for example, change the data object with which they were opened.
        if (now < refreshTime || GameLogicComponent.IsWaitingFuture || GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return;
        refreshTime = DateTime.MaxValue;
        refresh!();
    }
}
