namespace Tovari;

/// <summary>What the time of the machine does to a player without a server.</summary>
public partial class Player
{
    /// <summary>
    /// Brings back to now what began later than that, because the clock was ahead then: else it would stand still until the
    /// time has come again.
    /// </summary>
    public void ForgetFuture(DateTime now)
    {
        Field.ForgetFuture(now);
        foreach (var ability in unlockedGenerals.Values.SelectMany(static general => general.UnlockedAbilities.Values))
            ability.ForgetFuture(now);
        ScoreEvents.ForEach(record => record.ChallengeResource.Timer?.ForgetFuture(now));
        foreach (var quest in QuestData.Quests)
            quest.ForgetFuture();
        lastChangeNameDate = TimeService.Min(lastChangeNameDate, now);
    }
}
