namespace Tovari;

/// <summary>Corrects the player's times after a change of the system clock, for games without a server.</summary>
public partial class Player
{
    /// <summary>Corrects times that were stored while the system clock was ahead and would delay progress.</summary>
    public void ResetFutureStartTimes(DateTime now)
    {
        Field.ResetFutureStartTimes(now);
        foreach (var ability in unlockedGenerals.Values.SelectMany(static general => general.UnlockedAbilities.Values))
            ability.ResetFutureStartTimes(now);
        ScoreEvents.ForEach(record => record.ChallengeResource.Timer?.ResetFutureStartTimes(now));
        foreach (var quest in QuestData.Quests)
            quest.CapTimeLimit();
        lastChangeNameDate = TimeService.Min(lastChangeNameDate, now);
    }
}
