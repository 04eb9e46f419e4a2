namespace Tovari;

public partial class StrategyPlanningItemType
{
    /// <summary>The plans of a raid boss event, with the choice to do without one, in the order of display.</summary>
    public static IEnumerable<StrategyPlanningItemType> GetList(int eventId) =>
        Master<StrategyPlanningItemType>.GetList()
            .Where(plan => plan.EventId == eventId || plan.SettingType == StrategyPlanningSettingType.Dummy)
            .OrderBy(plan => plan.DisplayPriority);
}
