namespace Tovari;

/// <summary>Counts the seconds that the player spends in the game, for quests about play time.</summary>
public class PlayTimeCounter : VKUITimerComponent
{
    /// <summary>
    /// Maximum time by which <see cref="countedUntil"/> can be ahead of the clock, because seconds are counted in advance. A larger difference means
    /// that the clock was set back.
    /// </summary>
    private static readonly TimeSpan MaxTimeCountedInAdvance = TimeSpan.FromSeconds(2);

    private DateTime? countedUntil;

    protected override void OnCreate()
    {
        Interval = 1;
        IntervalEvent += _ => Count();
        Activate();
    }

    /// <summary>Excludes the time for which the machine is suspended.</summary>
    protected override void OnPause(bool paused) => countedUntil = null;

    private void Count()
    {
        if (GameEnvironment.GetGameLogicComponent() is { } online && online.UseNetwork() && !online.IsFinishedLogin)
        {
            // Time before the login doesn't count, because the server doesn't count it either.
            countedUntil = null;
            return;
        }
        var now = TimeService.UtcNow;
        // If the clock was set back, continue from its new time.
        if (countedUntil is not { } last || last - now > MaxTimeCountedInAdvance)
        {
            countedUntil = now;
            return;
        }
        // Counts one second in advance. In a fast replay, the timer fires several times per second, and the surplus calls count nothing.
        var seconds = (int)(now - last).TotalSeconds + 1;
        if (seconds < 1)
            return;
        countedUntil = last.AddSeconds(seconds);
        var quests = Player.Instance!.QuestData;
        if (GameEnvironment.GetGameLogicComponent() is not { } session || !session.UseNetwork() || !TryQueryServer(session, quests, seconds))
            quests.UpdateWithCount(QuestConditionType.PlayTime, seconds, []);
    }

    /// <summary>
    /// Queries the server if a quest may be complete. Returns whether an answer is pending. Until it arrives, no time is counted here.
    /// </summary>
    private static bool TryQueryServer(GameLogicComponent session, QuestData quests, int seconds)
    {
        // After midnight, check the quests of the new day.
        quests.RefreshQuests(false);
        var pendingConditions = quests.Quests.SelectMany(static quest => quest.Conditions)
            .Where(condition => condition.ConditionType == QuestConditionType.PlayTime && !condition.IsComplete(quests)
                && (condition.IsWaiting || condition.IsPreComplete(quests, seconds)))
            .ToList();
        foreach (var condition in pendingConditions.Where(static condition => !condition.IsWaiting))
        {
            condition.IsWaiting = true;
            session.OnPreCompleted(condition);
        }
        return pendingConditions.Count > 0;
    }
}
