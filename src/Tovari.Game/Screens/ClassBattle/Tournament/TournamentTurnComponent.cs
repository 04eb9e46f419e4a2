using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the remaining time of the current round, and refreshes the tournament's screen after its end.</summary>
public class TournamentTurnComponent : Component
{
    /// <summary>Time that the server needs to evaluate a round after its end.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(3);

    private Label? remaining;
    private TournamentRound? round;
    private DateTime next;
    private Action? refresh;
    private int shownSeconds;

    /// <param name="refresh">Called once, when new data is needed. After receiving it, call this method again.</param>
    public void Watch(TournamentCurrentData data, Action refresh)
    {
        this.refresh = refresh;
        remaining ??= SceneObject.GetComponentsInChildren<Label>(true).First(static label => label.SceneObject.Name == "RoundRemainingLabel");
        round = data.LastRound is { IsFinished: false } running ? running : null;
        var now = TimeService.UtcNow;
        DateTime[] turns = round == null ? [data.EntryStartDate, data.EntryEndDate, data.RoundStartDate] : [round.EndDate];
        next = turns.Where(turn => turn > now).DefaultIfEmpty(now + Margin).Min() + Margin;
    }

    protected override void OnUpdate()
    {
        var now = TimeService.UtcNow;
        if (round is { IsEnd: false })
            UIUtils.TrySetRemainingTimeLabel(remaining!, round.EndDate - now, ref shownSeconds, TimeLabelStyle.Standard, true);
        // Waits until dialogs are closed, because they use the data with which they were opened, and change it.
        if (now < next || GameLogicComponent.IsWaitingFuture || GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return;
        next = DateTime.MaxValue;
        refresh!();
    }
}
