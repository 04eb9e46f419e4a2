/*
 * Holds three player commands that consume cards: for experience, for a limit break and for a
 * sale. Each one resolves its ids to the player's cards, passes them through CheckFreeCards with
 * the message for cards in use, and changes the player only after its checks. They differ in how
 * an id is resolved: the first two build on ChangeCardLockCommand.CardOf, the sale on its own
 * lookup, which logs a missing card.
 */
using Velmora;

namespace Tovari;

/// <summary>Feeds cards to another one, which gains experience by them.</summary>
[WireType]
public class CardCombineCommand : PlayerCommand
{
    public const int MAX_TO_COMBINE = 5;

    public DateTime CommandTime { get; set; }

    public long BaseCardId { get; set; }

    public long[] TargetCardIds { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // Exactly 5 ids pass; 6 throw before a card is looked up.
        if (TargetCardIds.Length > MAX_TO_COMBINE)
            throw new InvalidOperationException($"Tried to combine too many cards at once! Attempted {TargetCardIds.Length}, max {MAX_TO_COMBINE}");
        // Without this check the base card would be one of its own materials and be removed before
        // it receives the experience.
        if (TargetCardIds.Contains(BaseCardId))
            throw new InvalidOperationException("Tried to combine card with itself!");
        var baseCard = ChangeCardLockCommand.CardOf(player, BaseCardId);
        var materials = player.CheckFreeCards(TargetCardIds.Select(id => ChangeCardLockCommand.CardOf(player, id)), "使用中の将兵は素材に使用できません。");
        // The yield of a material depends on the base card, so it is summed before either of them
        // changes.
        var exp = materials.Sum(card => card.GetCombinationExp(baseCard));

        player.Resources.Milk.Subtract(
            materials.Sum(static card => card.GetCombinationMilkCost()), ResourceChangeReason.COMBINE_COST, "::キャラ強化に使用", "");
        materials.ForEach(card => player.RemoveCard(card, ResourceChangeReason.COMBINE_COST, "::キャラ強化の素材として使用"));
        // Kept for the loop below, because AddExp can raise the level by several steps.
        var oldLevel = baseCard.Level;
        baseCard.AddExp(exp, ResourceChangeReason.COMBINE_RESULT, "::キャラ強化で取得");
        // Reports each level that was left behind: from 7 to 9 it passes 7 and 8.
        for (var level = oldLevel; level < baseCard.Level; level++)
            player.QuestData.Update(QuestConditionType.CardLevel, QuestConditionUtils.GetCardLevel(level));
        player.QuestData.Update(QuestConditionType.CombineCount, []);
    }
}

/// <summary>Raises a card's highest level by using up others of its kind.</summary>
[WireType]
public class CardLimitBreakCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public long BaseCardId { get; set; }

    public List<long> MaterialIds { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var baseCard = ChangeCardLockCommand.CardOf(player, BaseCardId);
        if (!baseCard.CanLimitBreak(player))
            throw new InvalidOperationException("Can not limit break: " + baseCard);
        var materials = player.CheckFreeCards(MaterialIds.Select(id => GetMaterial(player, baseCard, id)), Player.CardInUse);
        // Counts the cards that CheckFreeCards returned, not the ids that were sent.
        if (materials.Count < baseCard.GetLimitBreakMaterialCount())
            throw new InvalidOperationException("Has not enough material for selected.");

        // Removes the whole selection, including cards beyond the required count.
        materials.ForEach(card => player.RemoveCard(card, ResourceChangeReason.SELL_COST, "::レベル上限突破に使用"));
        baseCard.ExecuteLimitBreak();
    }

    private static Card GetMaterial(Player player, Card baseCard, long id)
    {
        var card = ChangeCardLockCommand.CardOf(player, id);
        // Matching alone isn't enough: the base card must not be used up for its own limit break.
        return card != baseCard && baseCard.IsLimitBreakMaterial(card) ? card : throw new InvalidOperationException("It is not a material: " + card);
    }
}

/// <summary>Gives cards away for wine.</summary>
[WireType]
public class SellCardsCommand : PlayerCommand
{
    public const int MAX_COUNT = 10;
    /// <summary>
    /// Sales pay out in this resource, whichever cards are sold.
    /// </summary>
    public static readonly ResourceType RESOURCE_TYPE = ResourceType.Milk;

    private readonly List<long> sellCardIds;

    public SellCardsCommand(List<long> sellCardIds) => this.sellCardIds = sellCardIds;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // The limit is inclusive: 10 cards can be sold at once, 11 throw.
        if (sellCardIds.Count > MAX_COUNT)
            throw new VokCommonException($"一度に{MAX_COUNT}以上は売却できません。");
        var cards = player.CheckFreeCards(sellCardIds.Select(id => GetSoldCard(player, id)), "使用中の将兵は売却できません。");

        // The price is the sum over all cards, credited in a single entry before the cards are
        // removed.
        player.Resources.GetResourceByType(RESOURCE_TYPE)!.Add(
            cards.Sum(static card => card.GetSellPrice()), ResourceChangeReason.SELL_RESULT, "::キャラの売却(SellCardsCommand)", true, -1, "");
        cards.ForEach(card => player.RemoveCard(card, ResourceChangeReason.SELL_COST, "::キャラ売却"));
    }

    /// <summary>
    /// Logs the id before throwing, since the exception's message doesn't contain it.
    /// </summary>
    private static Card GetSoldCard(Player player, long id)
    {
        if (player.GetCardsBy(id) is { } card)
            return card;
        LogService.LogError("Sell card is null. id: " + id);
        throw new VokCommonException("すでにキャラが存在しません。");
    }
}
