using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>What battles cost: all but a player's first one on a map.</summary>
public partial class RaidBossEventPlayer
{
    public bool HasEnoughPlayCost() => ChallengeResource.CanAfford(PLAY_COURSE_COST);

    public void PayPlayStageCost()
    {
        if (!HasEnoughPlayCost())
            throw new InvalidOperationException($"{UNEXPECTED}not enough ChallengeResource. {ChallengeResource}");
        var wasFull = ChallengeResource.IsMax();
        ChallengeResource.Subtract(PLAY_COURSE_COST, ResourceChangeReason.RAIDBOSS_EVENT_BATTLE_COST, "", "");
        // A full store doesn't grow: the next unit takes its whole time from now.
        if (wasFull)
            ChallengeResource.Timer!.SetLastAddedDate(TimeService.CommandTime);
    }

    public bool TryRecoveryChallengeResource(Player player)
    {
        if (!HasEnoughRecoveryCost(player))
            return false;
        player.Resources.Gems!.Subtract(RECOVERY_GEM_COST, ResourceChangeReason.RAIDBOSS_EVENT_RECOVERY_COST, "", "");
        ChallengeResource.Add(ChallengeResource.MaxAmount, ResourceChangeReason.RAIDBOSS_EVENT_RECOVERY, "", true, -1, "");
        return true;
    }

    public bool TryRecoveryChallengeResource(Player player, int itemTypeId) => this.TryUseRecoveryItem(player, itemTypeId);
}
