namespace Tovari;

public static class QuestExtensions
{
    public static Schedule GetSchedule(QuestMaster master)
    {
        var start = DateTime.FromBinary(master.StartDate);
        var duration = new TimeSpan(master.Duration);
        if (master.CycleDurationTicks > 0)
            return new CyclicSchedule(start, master.CycleDurationTicks, duration);
        return master.Duration != 0 ? new OneTimeSchedule(start, duration) : new PermanentSchedule(start);
    }

    /// <summary>Returns whether this is a daily or weekly quest whose schedule is active now.</summary>
    public static bool IsCyclicScheduleActive(QuestMaster master) =>
        master.CycleDurationTicks > 0 && CyclicSchedule.IsActive(DateTime.FromBinary(master.StartDate), master.Duration, TimeService.CommandTime);
}

public static class QuestConditionDestinationExtention
{
    /// <summary>Returns the name of the sprite for the screen on which the player can fulfil the condition. Not used at present.</summary>
    public static string GetSpriteName(this QuestConditionDestination destination) => "quest_text_" + destination switch
    {
        QuestConditionDestination.CharacterEdit => 1,
        QuestConditionDestination.PoisonGas => 3,
        QuestConditionDestination.FreeBattle or QuestConditionDestination.Story => 4,
        QuestConditionDestination.Exploration => 5,
        QuestConditionDestination.ReinforcementCastle => 6,
        QuestConditionDestination.TerritoryBattle => 7,
        QuestConditionDestination.EvolutionLaboratory => 8,
        QuestConditionDestination.Friend => 9,
        QuestConditionDestination.UpgradeCard => 10,
        QuestConditionDestination.Tweet => 11,
        _ => 2,
    };
}
