namespace Tovari.Server;

/// <summary>A battle between two users that is being fought.</summary>
public sealed class Match
{
    /// <summary>The attacker prepares for two minutes and fights for three. Lines are slow, too.</summary>
    private static readonly TimeSpan Longest = TimeSpan.FromMinutes(6);

    public required Account Attacker { get; init; }

    public required Account Defender { get; init; }

    /// <summary>The defender's record as the attacker sees it, by <see cref="Depict"/>.</summary>
    public required byte[] Town { get; init; }

    /// <summary>Only free battles touch the defender himself. Others are for a town as it was.</summary>
    public required BattleMode Mode { get; init; }

    public required int Seed { get; init; }

    /// <summary>The rules see this time until the end.</summary>
    public required DateTime Start { get; init; }

    public DateTime Searched { get; init; }

    public BattleMedalReward[] Medals { get; init; } = [];

    /// <summary>Where everybody finds the same.</summary>
    public Dictionary<ResourceType, int>? FixedLoot { get; init; }

    /// <summary>What the attacker has done so far.</summary>
    public List<ControlEvent> Inputs { get; } = [];

    /// <summary>Until then at most.</summary>
    public DateTime End => Start + Longest;

    public bool HasBegun => Inputs.Exists(static input => input is AssaultEvent);

    /// <summary>The attacker's record for the second fight.</summary>
    public byte[] AttackerRecord { get; set; } = [];

    public Task<BattlePlayer>? SecondFight { get; set; }

    /// <summary>Without what is nobody else's business. And nothing grows in it any more: all who read it find the same loot, whenever they do.</summary>
    public static byte[] Depict(Player defender)
    {
        var copy = Copy(defender);
        copy.OptimizeBattleTarget();
        return SerializeUtils.GetByteArray(copy);
    }

    /// <summary>The same for a class battle. Its defender loses nothing, so that everybody finds this loot, whatever the other owns.</summary>
    public static byte[] Depict(Player defender, Dictionary<ResourceType, int> loot)
    {
        var town = Copy(defender);
        foreach (var mine in town.Field.MapElements.OfType<ResourceProduceBuilding>())
            mine.StoredResource.Clear();
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            var resource = town.Resources.GetResourceByType(type)!;
            resource.UpdateAmount(Math.Min(loot.GetValueOrDefault(type), resource.MaxAmount), ResourceChangeReason.UNKNOWN, "", "");
        }
        return Depict(town);
    }

    /// <summary>
    /// The town for a free battle. Whoever lives there must only lose a part of what he owns, and less to the strong. Simulated players lose nothing.
    /// </summary>
    public static Player HideRiches(Account defender, Player attacker)
    {
        var town = Copy(defender.Player);
        if (defender.IsSimulated)
            return town;
        foreach (var building in town.Field.MapElements.OfType<ResourceBuilding>())
        {
            building.SetAmountByBuildingType();
            building.SetAmountByCastleLevel(attacker.Field.GetCastleLevel() - town.Field.GetCastleLevel());
        }
        // It fills the storages again when the battle begins.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
            town.Resources.GetResourceByType(type)!.UpdateAmount(town.Field.GetResourceStoreAmount(type), ResourceChangeReason.UNKNOWN, "", "");
        return town;
    }

    private static Player Copy(Player player)
    {
        var copy = SerializeUtils.GetObject<Player>(SerializeUtils.GetByteArray(player))!;
        foreach (var mine in copy.Field.MapElements.OfType<ResourceProduceBuilding>())
            mine.FreezeResources();
        return copy;
    }
}

/// <summary>The battles of this moment. A server that is killed forgets them, and nothing has happened.</summary>
public sealed class MatchList
{
    public List<Match> Running { get; } = [];
}
