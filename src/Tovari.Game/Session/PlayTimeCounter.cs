namespace Tovari;

/// <summary>Counts the seconds that the player spends in the game, for the quests that ask for them.</summary>
public class PlayTimeCounter : VKUITimerComponent
{
    private static readonly TimeSpan longestLead = TimeSpan.FromSeconds(2);

    private DateTime? countedUntil;

    protected override void OnCreate()
    {
        Interval = 1;
        IntervalEvent += _ => Count();
        Activate();
    }

    /// <summary>Nobody plays while the machine sleeps.</summary>
    protected override void OnPause(bool paused) => countedUntil = null;

    private void Count()
    {
        if (GameEnvironment.GetGameLogicComponent() is { } online && online.UseNetwork() && !online.IsFinishedLogin)
        {
            // Nobody plays behind a broken line, and nobody could be asked.
            countedUntil = null;
            return;
        }
        var now = TimeService.UtcNow;
        // After the clock was set back, counting starts over.
        if (countedUntil is not { } last || last - now > longestLead)
        {
            countedUntil = now;
            return;
        }
        // A second counts when it begins. In a fast replay several ticks fall into one.
        var seconds = (int)(now - last).TotalSeconds + 1;
        if (seconds < 1)
            return;
        countedUntil = last.AddSeconds(seconds);
        var quests = Player.Instance!.QuestData;
        if (GameEnvironment.GetGameLogicComponent() is not { } session || !session.UseNetwork() || !IsServerAsked(session, quests, seconds))
            quests.UpdateWithCount(QuestConditionType.PlayTime, seconds, []);
    }

    /// <summary>With a server its count completes the quests. While one waits for that, the time stands still.</summary>
    private static bool IsServerAsked(GameLogicComponent session, QuestData quests, int seconds)
    {
        // At midnight the new day's quests are the ones to ask for.
        quests.RefreshQuests(false);
        var due = quests.Quests.SelectMany(static quest => quest.Conditions)
            .Where(condition => condition.ConditionType == QuestConditionType.PlayTime && !condition.IsComplete(quests)
                && (condition.IsWaiting || condition.IsPreComplete(quests, seconds)))
            .ToList();
        foreach (var condition in due.Where(static condition => !condition.IsWaiting))
        {
            condition.IsWaiting = true;
            session.OnPreCompleted(condition);
        }
        return due.Count > 0;
    }
}
