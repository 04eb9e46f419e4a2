/*
 * Maps item categories to the Japanese names shown for them.
 */
namespace Velmora;

public static class ItemBoxExtension
{
    /// <summary>
    /// Stamp has no arm, so it ends in the ArgumentException just like an undefined value. A new
    /// category needs an arm before it is passed in.
    /// </summary>
    public static string ToDisplayName(this ItemBox.CategoryType type) => type switch
    {
        ItemBox.CategoryType.EvolutionMaterial => "財宝",
        ItemBox.CategoryType.LimitBreakingMaterial => "肖像",
        ItemBox.CategoryType.ConstructionTimeTicket => "緊急建築指令書",
        ItemBox.CategoryType.BoostBattleTicket => "収集指令書",
        ItemBox.CategoryType.ActivateStoryMaterial => "ストーリー開放の書",
        ItemBox.CategoryType.ResourceRecoveryItem => "回復アイテム",
        ItemBox.CategoryType.EventItem => "イベントアイテム",
        ItemBox.CategoryType.StrategyPlanningItem => "作戦立案書",
        ItemBox.CategoryType.CardAbilityMaterial => "研鑽の書",
        _ => throw new ArgumentException("Unexpected CategoryType :" + type),
    };
}
