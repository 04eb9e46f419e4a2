/*
 * Trades owned cards and Milk for experience on a base card. Execute first rejects bad id lists,
 * then resolves the ids to cards through ChangeCardLockCommand, and only after these checks
 * changes the player: cost, removal, experience, quest progress.
 */
namespace Tovari;

/// <summary>Uses up cards to give another card experience.</summary>
[WireType]
public class CardCombineCommand : PlayerCommand
{
    public const int MAX_TO_COMBINE = 5;

    public DateTime CommandTime { get; set; }

    public long BaseCardId { get; set; }

    /// <summary>Ids of the cards that are used up. The card <see cref="BaseCardId"/> receives the experience.</summary>
    public long[] TargetCardIds { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (TargetCardIds.Length > MAX_TO_COMBINE)
            throw new InvalidOperationException($"Tried to combine too many cards at once! Attempted {TargetCardIds.Length}, max {MAX_TO_COMBINE}");
        if (TargetCardIds.Contains(BaseCardId))
            throw new InvalidOperationException("Tried to combine card with itself!");
        var baseCard = ChangeCardLockCommand.GetOwnedCard(player, BaseCardId);
        // Select is lazy, so an id without an owned card throws only once the sequence is read,
        // not on this call's own argument list.
        var materials = player.CheckRemovableCards(TargetCardIds.Select(id => ChangeCardLockCommand.GetOwnedCard(player, id)), "使用中の将兵は素材に使用できません。");
        var exp = materials.Sum(card => card.GetCombinationExp(baseCard));

        player.Resources.Milk.Subtract(
            materials.Sum(static card => card.GetCombinationMilkCost()), ResourceChangeReason.COMBINE_COST, "::キャラ強化に使用");
        materials.ForEach(card => player.RemoveCard(card, ResourceChangeReason.COMBINE_COST, "::キャラ強化の素材として使用"));
        // Has to be read before AddExp, which can raise the level.
        var oldLevel = baseCard.Level;
        baseCard.AddExp(exp, ResourceChangeReason.COMBINE_RESULT, "::キャラ強化で取得");
        // One quest update per level gained: going from 3 to 5 passes 3 and 4, and an unchanged
        // level passes nothing.
        for (var level = oldLevel; level < baseCard.Level; level++)
            player.QuestData.Update(QuestConditionType.CardLevel, QuestConditionUtils.GetCardLevel(level));
        player.QuestData.Update(QuestConditionType.CombineCount, []);
    }
}
