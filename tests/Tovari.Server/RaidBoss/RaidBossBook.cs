using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>All maps that were planned, and each user's state in the raid.</summary>
public sealed class RaidBossBook
{
    public long LastMapId { get; set; }

    public Dictionary<long, RaidedMap> Maps { get; set; } = [];

    /// <summary>By user, as they travel.</summary>
    public Dictionary<long, byte[]> Players { get; set; } = [];

    /// <summary>By event and user, for the ranking.</summary>
    public Dictionary<int, Dictionary<long, long>> Points { get; set; } = [];

    /// <summary>Events whose ranking has paid.</summary>
    public HashSet<int> Paid { get; set; } = [];

    /// <summary>Users whose level has changed since they last asked.</summary>
    public HashSet<long> ChangedLevels { get; set; } = [];
}

/// <summary>One map, as nobody in particular sees it.</summary>
public sealed class RaidedMap
{
    public long Id { get; set; }

    public int TypeId { get; set; }

    public int Level { get; set; }

    public long OwnerId { get; set; }

    public DateTime Planned { get; set; }

    /// <summary>Null until the planner has called for help. Before that nobody else may come.</summary>
    public DateTime? Called { get; set; }

    public int Damage { get; set; }

    /// <summary>The planner's level has followed.</summary>
    public bool IsClosed { get; set; }

    public Dictionary<long, RaidBossMember> Members { get; set; } = [];

    /// <summary>The latest first.</summary>
    public List<RaidBossEventStageResult> Battles { get; set; } = [];
}

public sealed class RaidBossMember
{
    public bool HasAttacked { get; set; }

    public long Points { get; set; }

    public Difficulty LastFort { get; set; }

    public bool HasSpoils { get; set; }

    /// <summary>The cards that fought, with their limit breaks.</summary>
    public Dictionary<int, int> Cards { get; set; } = [];

    /// <summary>When his last battle began. A lost line can bring its report twice.</summary>
    public DateTime LastBattle { get; set; }

    public byte[]? LastResult { get; set; }
}
