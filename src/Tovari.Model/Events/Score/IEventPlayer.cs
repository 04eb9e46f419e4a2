using Velmora;

namespace Tovari;

/// <summary>A player's state in an event whose battles or courses cost a special resource.</summary>
public interface IEventPlayer
{
    long UserId { get; }

    int EventId { get; }

    IEventMaster EventMaster { get; }

    ChallengeResourceInfo ChallengeResourceInfo { get; }

    TimedResource ChallengeResource { get; }

    /// <summary>The prizes that the player has earned but not seen yet, by the points that they require.</summary>
    PriorityQueue<long, List<ItemSet>> NeedPopupPrizes { get; }

    bool HasEnoughRecoveryCost(Player player);

    /// <summary>Refills the resource for gems. Returns false if the player has too few.</summary>
    bool TryRecoveryChallengeResource(Player player);

    /// <summary>
    /// Uses an item to refill the resource. Returns false if the player has none, if it isn't for this event, or if part of it would be wasted.
    /// </summary>
    bool TryRecoveryChallengeResource(Player player, int itemTypeId);

    /// <summary>Returns the next prize above a score, with the points that it requires; null after the last prize.</summary>
    /// <param name="score">−1 for the player's current points.</param>
    Pair<long, List<ItemSet>>? GetNextTotalScoreReward(long score);
}

/// <summary>
/// An event's challenge resource: its maximum, the price of a refill in gems, and the amount that a battle or a whole course costs.
/// </summary>
public class ChallengeResourceInfo(int resourceMax, int recoveryGemCost, int playCost)
{
    public int ResourceMax { get; set; } = resourceMax;

    public int RecoveryGemCost { get; set; } = recoveryGemCost;

    public int PlayCost { get; set; } = playCost;
}

/// <summary>Rules for resources and prizes that all implementations of <see cref="IEventPlayer"/> share.</summary>
internal static class EventPlayerRules
{
    /// <summary>Pays for a battle or for a whole course.</summary>
    public static void Pay(TimedResource resource, int cost, ResourceChangeReason reason)
    {
        var wasFull = resource.IsMax();
        resource.Subtract(cost, reason);
        // A full resource doesn't grow, so the time until the next unit starts now.
        if (wasFull)
            resource.Timer!.SetLastAddedDate(TimeService.CommandTime);
    }

    /// <inheritdoc cref="IEventPlayer.TryRecoveryChallengeResource(Player)"/>
    public static bool TryRefillWithGems(this IEventPlayer eventPlayer, Player player, ResourceChangeReason payment, ResourceChangeReason recovery)
    {
        if (!eventPlayer.HasEnoughRecoveryCost(player))
            return false;
        player.Resources.Gems!.Subtract(eventPlayer.ChallengeResourceInfo.RecoveryGemCost, payment);
        eventPlayer.ChallengeResource.Add(eventPlayer.ChallengeResource.MaxAmount, recovery);
        return true;
    }

    /// <inheritdoc cref="IEventPlayer.TryRecoveryChallengeResource(Player, int)"/>
    public static bool TryUseRecoveryItem(this IEventPlayer eventPlayer, Player player, int itemTypeId)
    {
        if (player.ItemBox.GetItemCount(ItemBox.CategoryType.ResourceRecoveryItem, itemTypeId) <= 0)
            return false;
        var (type, resource) = (Master<ResourceRecoveryItemType>.Get(itemTypeId), eventPlayer.ChallengeResource);
        // IntParam1 is the id of the only event for which the item is valid.
        if (type.ResourceType != resource.Type || type.IntParam1 != eventPlayer.EventId || resource.Amount + type.Value > resource.MaxAmount)
            return false;
        player.ItemBox.SubtructItem(ItemBox.CategoryType.ResourceRecoveryItem, itemTypeId, 1, ResourceChangeReason.RECOVERY_RESOUCE);
        resource.Add(type.Value, ResourceChangeReason.RECOVERY_RESOUCE);
        return true;
    }

    /// <summary>Returns the next prize above a score, with the points that it requires; null after the last prize.</summary>
    public static Pair<long, List<ItemSet>>? FindNextPrize(Dictionary<long, List<ItemSet>> prizes, long score) =>
        prizes.Where(prize => prize.Key > score).OrderBy(static prize => prize.Key)
            .Select(static prize => (Pair<long, List<ItemSet>>?)new Pair<long, List<ItemSet>>(prize.Key, prize.Value)).FirstOrDefault();
}
