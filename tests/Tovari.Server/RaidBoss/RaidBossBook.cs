using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>Maps, user records and points of all raid events.</summary>
public sealed class RaidBossBook
{
    public long LastMapId { get; set; }

    public Dictionary<long, RaidedMap> Maps { get; set; } = [];

    /// <summary>The last serialized <see cref="RaidBossEventPlayer"/> of each user, by user id.</summary>
    public Dictionary<long, byte[]> Players { get; set; } = [];

    /// <summary>Points for the ranking, by event id, then by user id.</summary>
    public Dictionary<int, Dictionary<long, long>> Points { get; set; } = [];

    /// <summary>Ids of events whose ranking prizes have been sent.</summary>
    public HashSet<int> Paid { get; set; } = [];

    /// <summary>Ids of users whose level in the event has changed, until the server reports this to their clients.</summary>
    public HashSet<long> ChangedLevels { get; set; } = [];
}

/// <summary>The state of one map and of all its members.</summary>
public sealed class RaidedMap
{
    public long Id { get; set; }

    public int TypeId { get; set; }

    public int Level { get; set; }

    public long OwnerId { get; set; }

    /// <summary>When the owner created the map.</summary>
    public DateTime Planned { get; set; }

    /// <summary>When the owner last called for help; null before that. Without a call, no other user can join.</summary>
    public DateTime? Called { get; set; }

    public int Damage { get; set; }

    /// <summary>Whether the map's success or failure has been applied to the owner's level.</summary>
    public bool IsClosed { get; set; }

    public Dictionary<long, RaidBossMember> Members { get; set; } = [];

    /// <summary>Battles for this map, the latest first.</summary>
    public List<RaidBossEventStageResult> Battles { get; set; } = [];
}

public sealed class RaidBossMember
{
    public bool HasAttacked { get; set; }

    public long Points { get; set; }

    /// <summary>Difficulty of the fort that the member attacked last.</summary>
    public Difficulty LastFort { get; set; }

    /// <summary>Whether the member has received his rewards for the defeated map.</summary>
    public bool HasSpoils { get; set; }

    /// <summary>Limit break counts of the cards in the teams with which the member has attacked, by card type id.</summary>
    public Dictionary<int, int> Cards { get; set; } = [];

    /// <summary>Start of the last reported battle. Identifies a repeated report.</summary>
    public DateTime LastBattle { get; set; }

    /// <summary>Serialized result of the last reported battle; null if there is none.</summary>
    public byte[]? LastResult { get; set; }
}
