/*
 * Offers two setters for each item type: one takes the caption as a text, the other takes an
 * amount, turns it into a caption with ToCaption and calls the first. The text versions meet in
 * the private SetForItemType, which gets the sprite name from the type and passes it on to the
 * overload that fills the widgets. Amounts are therefore capped at
 * ItemBoxSubview.DISPLAY_COUNT_MAX, while a text is shown as given and an empty text clears the
 * caption.
 */
namespace Tovari;

/// <summary>Shows items that are specified by their type, with a text or an amount as the caption.</summary>
public partial class SquareCardComponent
{
    /// <summary>
    /// The frame depends on the material type, as it does in GetFrameName when an Item is shown.
    /// Setters that pass no frame get ItemFrame.
    /// </summary>
    public void SetEvolutionMaterial(EvolutionMaterialType type, string? labelText)
        => SetForItemType(type, labelText, UIUtils.SquareFrameName(type));

    public void SetEvolutionMaterial(EvolutionMaterialType type, int count) => SetEvolutionMaterial(type, ToCaption(count));

    /// <summary>Shows a material. The caption contains how many the player has and how many he needs.</summary>
    public void SetEvolutionMaterial(EvolutionMaterialType type, int count1, int count2)
        => SetEvolutionMaterial(type, ToCaption(count1, count2));

    public void SetLimitBreakingMaterial(LimitBreakingMaterialType type, string? labelText)
        => SetForItemType(type, labelText, UIUtils.SquareFrameName(type));

    public void SetLimitBreakingMaterial(LimitBreakingMaterialType type, int count) => SetLimitBreakingMaterial(type, ToCaption(count));

    public void SetConstructionTimeTicket(ConstructionTimeTicketType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetConstructionTimeTicket(ConstructionTimeTicketType type, int count) => SetConstructionTimeTicket(type, ToCaption(count));

    public void SetBoostBattleTicket(BoostBattleTicketType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetBoostBattleTicket(BoostBattleTicketType type, int count) => SetBoostBattleTicket(type, ToCaption(count));

    public void SetActivateStoryMaterial(ActivateStoryMaterialType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetActivateStoryMaterial(ActivateStoryMaterialType type, int count) => SetActivateStoryMaterial(type, ToCaption(count));

    public void SetResourceRecoveryItem(ResourceRecoveryItemType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetResourceRecoveryItem(ResourceRecoveryItemType type, int count) => SetResourceRecoveryItem(type, ToCaption(count));

    public void SetEventItem(EventItemType type, string? labelText) => SetForItemType(type, labelText);

    public void SetEventItem(EventItemType type, int count) => SetEventItem(type, ToCaption(count));

    public void SetStrategyPlanningItem(StrategyPlanningItemType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetStrategyPlanningItem(StrategyPlanningItemType type, int count) => SetStrategyPlanningItem(type, ToCaption(count));

    public void SetCardAbilityMaterial(CardAbilityMaterialType type, string? labelText)
        => SetForItemType(type, labelText);

    public void SetCardAbilityMaterial(CardAbilityMaterialType type, int count) => SetCardAbilityMaterial(type, ToCaption(count));

    /// <inheritdoc cref="SetEvolutionMaterial(EvolutionMaterialType, int, int)"/>
    public void SetCardAbilityMaterial(CardAbilityMaterialType type, int count1, int count2)
        => SetCardAbilityMaterial(type, ToCaption(count1, count2));

    /// <summary>
    /// The string as first argument selects the other overload, so this doesn't call itself. That
    /// overload takes the frame before the caption, the reverse of the order here; both are
    /// strings, so the compiler wouldn't notice a swap.
    /// </summary>
    private void SetForItemType(IItemType type, string? labelText, string frame = ItemFrame) => SetForItemType(type.GetSpriteName(), frame, labelText);
}
