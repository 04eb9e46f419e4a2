using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A kind of map that players attack together.</summary>
[WireType]
public class RaidBossEventMapType
{
    public int Id { get; set; }

    public int EventId { get; set; }

    public string Name { get; set; } = "";

    /// <summary>Time limit for a map of this type.</summary>
    public TimeSpan LifeTimeSpan { get; set; }

    public int MaxMembers { get; set; }

    /// <summary>Levels that the planner loses if the map isn't defeated in time.</summary>
    public int Penalty { get; set; }

    /// <summary>Levels that the planner gains for a victory.</summary>
    public int Prize { get; set; }

    /// <summary>Hit points, depending on the map's level.</summary>
    public LinearModel MaxHp { get; set; } = new();

    /// <summary>Not used.</summary>
    public int Border { get; set; }

    /// <summary>Relative probability of this type when a player plans a map without an item; 0 if the type requires an item.</summary>
    public sbyte AppearanceRate { get; set; }

    /// <summary>Points for a victory, without bonuses, depending on the map's level.</summary>
    public LinearModel BasePoint { get; set; } = new();

    /// <summary>Name of the template that shows the map with its forts.</summary>
    public string MapPrefabName { get; set; } = "";

    /// <summary>Last part of the names of the map's pictures in the lobby.</summary>
    public string IllustrationType { get; set; } = "";

    /// <summary>Possible rewards for a victory.</summary>
    public List<DropItem> DropItems { get; set; } = [];

    /// <summary>Name of the template for the effect that is shown when the map is planned.</summary>
    public string EffectPrefabName { get; set; } = "";
}

[WireType]
public class DropItem
{
    /// <summary>The possible item sets. A drop contains one of them, picked at random.</summary>
    public List<ItemSet> RandomItemSet { get; set; } = [];

    /// <summary>Probability of the drop, in percent.</summary>
    public int Ratio { get; set; }
}
