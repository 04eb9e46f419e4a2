/*
 * Lets different kinds of item records be shown alike, through a name, a flavor text and a sprite
 * name that each kind builds in its own way. It also holds lookups and ordering rules for a few
 * master records: plans of an event, names of material kinds, stamps and boost prices. The lookups
 * scan the list of the loaded master table on each call, so their results follow a reload.
 */
namespace Tovari;

/// <summary>Members that the master records of all items have in common.</summary>
public interface IItemType
{
    string? Name { get; }

    string? Flavor { get; }

    string GetSpriteName();
}

public partial class EvolutionMaterialType : IItemType
{
    public string GetSpriteName() => Id + "_material";
}

public partial class LimitBreakingMaterialType : IItemType
{
    /// <summary>
    /// Evolution materials use the same suffix, so equal ids in both tables give the same sprite
    /// name.
    /// </summary>
    public string GetSpriteName() => Id + "_material";
}

public partial class ConstructionTimeTicketType : IItemType
{
    public string GetSpriteName() => Id + "_timeticket";
}

public partial class ActivateStoryMaterialType : IItemType
{
    public string GetSpriteName() => "activate_story_material";
}

public partial class BoostBattleTicketType : IItemType
{
    public string GetSpriteName() => Id + "_boost_ticket";
}

public partial class EventItemType : IItemType
{
    public string GetSpriteName() => Id + "_event_item";
}

public partial class CardAbilityMaterialType : IItemType
{
    public string GetSpriteName() => Id + "_card_ability_material";
}

public partial class ResourceRecoveryItemType : IItemType
{
    /// <summary>
    /// Built from the texture name instead of the id, so several records can share one sprite.
    /// </summary>
    public string GetSpriteName() => TextureName + "_recovery_item";
}

public partial class StrategyPlanningItemType : IItemType
{
    public string GetSpriteName() => TextureName ?? "";

    /// <summary>Returns the plans for a raid boss event in display order, including the choice to use no plan.</summary>
    public static IEnumerable<StrategyPlanningItemType> GetList(int eventId) =>
        Master<StrategyPlanningItemType>.GetList()
            .Where(plan => plan.EventId == eventId || plan.SettingType == StrategyPlanningSettingType.Dummy)
            .OrderBy(plan => plan.DisplayPriority);
}

public static class EvolutionMaterialTypeExtension
{
    private const string UNKNOWN = "？？？？";

    public static string GetName(EvolutionMaterialKind kind)
    {
        // The first record of the kind, in table order, supplies the name. If that name is null,
        // the result is empty and not the placeholder.
        if (Master<EvolutionMaterialType>.GetList().Find(type => type.MaterialKind == kind) is { } first)
            return first.MaterialKindName ?? "";
        LogService.LogError("Masterに存在しないType:" + kind);
        return UNKNOWN;
    }
}

public partial class Stamp : IComparable<Stamp>
{
    /// <summary>Compares stamps by display order.</summary>
    public int CompareTo(Stamp? other) => other == null
        ? 1
        : (DisplayOrder, ParentId, Id).CompareTo((other.DisplayOrder, other.ParentId, other.Id));
}

public partial class BoostResourceCostMaster
{
    /// <summary>Returns the prices for boosting the production of a resource at a given time.</summary>
    public static BoostResourceCostMaster Find(ResourceType resourceType, DateTime time) =>
        Master<BoostResourceCostMaster>.GetList().Find(cost => cost.ResourceType == resourceType && cost.IsValidAt(time))
        ?? throw new InvalidOperationException($"BoostResourceCost is not found: {resourceType} time: {TimeService.ConvertFromUtc(time)}");

    /// <summary>
    /// The start is included and the end is not, so of two periods that meet at 12:00, only the
    /// later one is valid at 12:00. The comparison ignores DateTime.Kind, so the time must use the
    /// same time zone as the stored values.
    /// </summary>
    public bool IsValidAt(DateTime time) => time >= DateTime.FromBinary(StartDateTime) && time < DateTime.FromBinary(EndDateTime);
}
