using Tovari.Engine;

namespace Tovari;

/// <summary>Counts down the running round on the tournament's screen, and has the screen fetched anew when its time is over.</summary>
public class TournamentTurnComponent : Component
{
    /// <summary>The server decides a round in the first moments after it.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(3);

    private Label? remaining;
    private TournamentRound? round;
    private DateTime next;
    private Action? refresh;
    private int shownSeconds;

    /// <param name="refresh">Runs once. Whoever has new data watches anew.</param>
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
        // Dialogs over the screen go on with the data that they were opened with, and change them.
        if (now < next || GameLogicComponent.IsWaitingFuture || GUIViewNGUI.GetFirstView<GUIPopupView>() != null)
            return;
        next = DateTime.MaxValue;
        refresh!();
    }
}
