namespace Tovari;

/// <summary>Counts the seconds that the player spends in the game, for the quests that ask for them.</summary>
public class PlayTimeCounter : VKUITimerComponent
{
    private static readonly int[] NoParameters = [];

    private DateTime? countedUntil;

    protected override void OnCreate()
    {
        Interval = 1;
        IntervalEvent += _ => Count();
        Activate();
    }

    private void Count()
    {
        countedUntil ??= TimeService.UtcNow;
        // Parts of a second are left for the next time.
        var seconds = (int)(TimeService.UtcNow - countedUntil.Value).TotalSeconds;
        if (seconds < 1)
            return;
        countedUntil = countedUntil.Value.AddSeconds(seconds);
        Player.Instance!.QuestData.UpdateWithCount(QuestConditionType.PlayTime, seconds, NoParameters);
    }
}
