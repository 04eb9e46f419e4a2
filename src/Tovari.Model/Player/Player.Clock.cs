namespace Tovari;

/// <summary>Corrects the player's times after a change of the system clock, for games without a server.</summary>
public partial class Player
{
    /// <summary>
    /// Sets start times in the future to now. They were stored while the system clock was ahead, and nothing would progress until that time
    /// has come again.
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
