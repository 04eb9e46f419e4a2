/*
 * Consumes material cards to run a limit break on a base card. Execute checks the base card, has
 * GetMaterial vet each id, compares the number of materials with what the card demands, and only
 * then removes them and applies the limit break.
 */
namespace Tovari;

/// <summary>Raises a card's maximum level by using up cards with the same symbol.</summary>
[WireType]
public class CardLimitBreakCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long BaseCardId { get; set; }

    public List<long> MaterialIds { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var baseCard = ChangeCardLockCommand.GetOwnedCard(player, BaseCardId);
        if (!baseCard.CanLimitBreak(player))
            throw new InvalidOperationException("Can not limit break: " + baseCard);
        var materials = player.CheckRemovableCards(MaterialIds.Select(id => GetMaterial(player, baseCard, id)), Player.CardInUseMessage);
        // A lower bound only: with 2 required, 1 throws, while 2 or 3 pass and are all removed
        // below.
        if (materials.Count < baseCard.GetLimitBreakMaterialCount())
            throw new InvalidOperationException("Has not enough material for selected.");

        materials.ForEach(card => player.RemoveCard(card, ResourceChangeReason.SELL_COST, "::レベル上限突破に使用"));
        baseCard.ExecuteLimitBreak();
    }

    private static Card GetMaterial(Player player, Card baseCard, long id)
    {
        var card = ChangeCardLockCommand.GetOwnedCard(player, id);
        // The base card is refused even if it would match as its own material.
        return card != baseCard && baseCard.IsLimitBreakMaterial(card) ? card : throw new InvalidOperationException("It is not a material: " + card);
    }
}
