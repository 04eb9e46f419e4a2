using Velmora;

namespace Tovari;

/// <summary>A player's state in an event that costs a resource of its own.</summary>
public interface IEventPlayer
{
    long UserId { get; }

    int EventId { get; }

    IEventMaster EventMaster { get; }

    ChallengeResourceInfo ChallengeResourceInfo { get; }

    TimedResource ChallengeResource { get; }

    /// <summary>The prizes that he has reached and not seen yet, by the points for them.</summary>
    PriorityQueue<long, List<ItemSet>> NeedPopupPrizes { get; }

    bool HasEnoughRecoveryCost(Player player);

    /// <summary>Fills the resource up for gems.</summary>
    bool TryRecoveryChallengeResource(Player player);

    /// <summary>Uses an item. False when he has none, or when some of it would be lost.</summary>
    bool TryRecoveryChallengeResource(Player player, int itemTypeId);

    /// <summary>The next prize above a score, with the points for it; null after the last one.</summary>
    /// <param name="score">−1 for what the player has now.</param>
    Pair<long, List<ItemSet>>? GetNextTotalScoreReward(long score);
}

/// <summary>What the battles of an event cost, and what filling up does.</summary>
public class ChallengeResourceInfo(int resourceMax, int recoveryGemCost, int playCost)
{
    public int ResourceMax { get; set; } = resourceMax;

    public int RecoveryGemCost { get; set; } = recoveryGemCost;

    public int PlayCost { get; set; } = playCost;
}

/// <summary>What all events do alike with their resource and their prizes.</summary>
internal static class EventPlayerRules
{
    /// <summary>Pays for a battle, or for a run of them.</summary>
    public static void Pay(TimedResource resource, int cost, ResourceChangeReason reason)
    {
        var wasFull = resource.IsMax();
        resource.Subtract(cost, reason, "", "");
        // A full store doesn't grow: the next unit takes its whole time from now.
        if (wasFull)
            resource.Timer!.SetLastAddedDate(TimeService.CommandTime);
    }

    /// <inheritdoc cref="IEventPlayer.TryRecoveryChallengeResource(Player)"/>
    public static bool TryRecover(this IEventPlayer eventPlayer, Player player, ResourceChangeReason payment, ResourceChangeReason recovery)
    {
        if (!eventPlayer.HasEnoughRecoveryCost(player))
            return false;
        player.Resources.Gems!.Subtract(eventPlayer.ChallengeResourceInfo.RecoveryGemCost, payment, "", "");
        eventPlayer.ChallengeResource.Add(eventPlayer.ChallengeResource.MaxAmount, recovery, "", true, -1, "");
        return true;
    }

    /// <summary>Uses an item that fits as a whole.</summary>
    public static bool TryUseRecoveryItem(this IEventPlayer eventPlayer, Player player, int itemTypeId)
    {
        if (player.ItemBox.GetItemCount(ItemBox.CategoryType.ResourceRecoveryItem, itemTypeId) <= 0)
            return false;
        var (type, resource) = (Master<ResourceRecoveryItemType>.Get(itemTypeId), eventPlayer.ChallengeResource);
        // Another event's item would be gone for nothing.
        if (type.ResourceType != resource.Type || type.IntParam1 != eventPlayer.EventId || resource.Amount + type.Value > resource.MaxAmount)
            return false;
        player.ItemBox.SubtructItem(ItemBox.CategoryType.ResourceRecoveryItem, itemTypeId, 1, ResourceChangeReason.RECOVERY_RESOUCE, "", -1);
        resource.Add(type.Value, ResourceChangeReason.RECOVERY_RESOUCE, "", true, -1, "");
        return true;
    }

    /// <inheritdoc cref="IEventPlayer.GetNextTotalScoreReward"/>
    public static Pair<long, List<ItemSet>>? FindNextPrize(Dictionary<long, List<ItemSet>> prizes, long score) =>
        prizes.Where(prize => prize.Key > score).OrderBy(static prize => prize.Key)
            .Select(static prize => (Pair<long, List<ItemSet>>?)new Pair<long, List<ItemSet>>(prize.Key, prize.Value)).FirstOrDefault();
}
