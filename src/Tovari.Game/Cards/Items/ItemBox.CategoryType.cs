namespace Velmora;

public partial class ItemBox
{
    /// <summary>Kinds of item. Stamps have a store of their own, so their category stays empty.</summary>
    public enum CategoryType : byte
    {
        EvolutionMaterial,
        LimitBreakingMaterial,
        ConstructionTimeTicket,
        BoostBattleTicket,
        ActivateStoryMaterial,
        ResourceRecoveryItem,
        EventItem,
        StrategyPlanningItem,
        CardAbilityMaterial,
        Stamp,
    }
}
