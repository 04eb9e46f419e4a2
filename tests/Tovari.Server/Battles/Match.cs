namespace Tovari.Server;

/// <summary>A battle between two users, with the data for its simulation.</summary>
public sealed class Match
{
    /// <summary>Two minutes of preparation, three of battle, and one for slow connections.</summary>
    private static readonly TimeSpan MaxDuration = TimeSpan.FromMinutes(6);

    public required Account Attacker { get; init; }

    public required Account Defender { get; init; }

    /// <summary>The copy of the defender's record that the attacker receives, serialized by <see cref="SerializeTown(Player)"/>.</summary>
    public required byte[] Town { get; init; }

    /// <summary>The defender loses resources and trophies only in free battles (<see cref="BattleMode.Multi"/>).</summary>
    public required BattleMode Mode { get; init; }

    public required int Seed { get; init; }

    /// <summary>Start of the battle, which the simulation uses as the current time throughout.</summary>
    public required DateTime Start { get; init; }

    /// <summary>Time when the attacker found the defender. In free battles, the attacker's boosts count if they end after this time.</summary>
    public DateTime SearchTime { get; init; }

    /// <summary>The evolution materials that the attacker can win, one entry for each medal. Empty if there are none to win.</summary>
    public BattleMedalReward[] Medals { get; init; } = [];

    /// <summary>Loot that doesn't depend on the defender's resources; null in free battles.</summary>
    public Dictionary<ResourceType, int>? FixedLoot { get; init; }

    /// <summary>The inputs that the attacker's client has sent so far.</summary>
    public List<ControlEvent> Inputs { get; } = [];

    /// <summary>Time after which the server ends the battle without the attacker's report.</summary>
    public DateTime End => Start + MaxDuration;

    public bool HasAssaultBegun => Inputs.Exists(static input => input is AssaultEvent);

    /// <summary>The attacker's serialized record, with which the server simulates the battle.</summary>
    public byte[] AttackerRecord { get; set; } = [];

    /// <summary>Simulation that checks the result reported by the attacker; null before his report.</summary>
    public Task<BattlePlayer>? ServerSimulation { get; set; }

    /// <summary>
    /// Serializes the defender's record without his cards, teams and quests. The mines in the copy don't produce anything, so that the loot doesn't
    /// depend on the time at which the copy is read.
    /// </summary>
    public static byte[] SerializeTown(Player defender)
    {
        var copy = CopyWithFrozenMines(defender);
        copy.OptimizeBattleTarget();
        return SerializeUtils.GetByteArray(copy);
    }

    /// <summary>
    /// Serializes the record for a battle of the tournament or league. The storages contain the given loot, as far as they have room for it, and the
    /// mines are empty.
    /// </summary>
    public static byte[] SerializeTown(Player defender, Dictionary<ResourceType, int> loot)
    {
        var town = CopyWithFrozenMines(defender);
        foreach (var mine in town.Field.MapElements.OfType<ResourceProduceBuilding>())
            mine.StoredResource.Clear();
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            var resource = town.Resources.GetResourceByType(type)!;
            resource.UpdateAmount(Math.Min(loot.GetValueOrDefault(type), resource.MaxAmount), ResourceChangeReason.UNKNOWN);
        }
        return SerializeTown(town);
    }

    /// <summary>
    /// Returns a copy of the defender for a free battle. Its buildings contain only the resources that he can lose: less if the attacker's castle has
    /// a higher level than his. The copy of a simulated player contains all his resources, because he loses nothing.
    /// </summary>
    public static Player CopyWithLimitedLoot(Account defender, Player attacker)
    {
        var town = CopyWithFrozenMines(defender.Player);
        if (defender.IsSimulated)
            return town;
        foreach (var building in town.Field.MapElements.OfType<ResourceBuilding>())
        {
            building.SetAmountByBuildingType();
            building.SetAmountByCastleLevel(attacker.Field.GetCastleLevel() - town.Field.GetCastleLevel());
        }
        // When the battle begins, the storages are filled again from these amounts.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
            town.Resources.GetResourceByType(type)!.UpdateAmount(town.Field.GetResourceStoreAmount(type), ResourceChangeReason.UNKNOWN);
        return town;
    }

    private static Player CopyWithFrozenMines(Player player)
    {
        var copy = SerializeUtils.GetObject<Player>(SerializeUtils.GetByteArray(player))!;
        foreach (var mine in copy.Field.MapElements.OfType<ResourceProduceBuilding>())
            mine.FreezeResources();
        return copy;
    }
}

/// <summary>The running battles. Not saved: if the server is killed, they have no effect.</summary>
public sealed class MatchList
{
    public List<Match> Running { get; } = [];
}
