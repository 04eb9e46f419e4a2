/*
 * Execute checks the whole request first, then pays the summed sell price and removes the cards. A
 * failed count check or card lookup throws before the player's resources or cards are changed
 * here.
 */
namespace Tovari;

/// <summary>Sells cards for wine, which is called Milk in the code.</summary>
[WireType]
public class SellCardsCommand : PlayerCommand
{
    public const int MAX_COUNT = 10;
    public static readonly ResourceType RESOURCE_TYPE = ResourceType.Milk;

    private readonly List<long> sellCardIds;

    public SellCardsCommand(List<long> sellCardIds) => this.sellCardIds = sellCardIds;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // Ten cards pass; eleven throw.
        if (sellCardIds.Count > MAX_COUNT)
            throw new VokCommonException($"一度に{MAX_COUNT}以上は売却できません。");
        // Select is lazy, so GetCardToSell runs, and throws for a missing card, only once the ids
        // are enumerated.
        var cards = player.CheckRemovableCards(sellCardIds.Select(id => GetCardToSell(player, id)), "使用中の将兵は売却できません。");

        // The prices are summed while the player still has the cards; removal comes afterwards.
        player.Resources.GetResourceByType(RESOURCE_TYPE)!.Add(
            cards.Sum(static card => card.GetSellPrice()), ResourceChangeReason.SELL_RESULT, "::キャラの売却(SellCardsCommand)");
        cards.ForEach(card => player.RemoveCard(card, ResourceChangeReason.SELL_COST, "::キャラ売却"));
    }

    private static Card GetCardToSell(Player player, long id)
    {
        if (player.GetCardsBy(id) is { } card)
            return card;
        LogService.LogError("Sell card is null. id: " + id);
        throw new VokCommonException("すでにキャラが存在しません。");
    }
}
