using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A kind of map that players attack together.</summary>
[WireType]
public class RaidBossEventMapType
{
    public int Id { get; set; }

    public int EventId { get; set; }

    public string Name { get; set; } = "";

    /// <summary>How long players have for such a map.</summary>
    public TimeSpan LifeTimeSpan { get; set; }

    public int MaxMembers { get; set; }

    /// <summary>Levels that the planner loses when time runs out.</summary>
    public int Penalty { get; set; }

    /// <summary>Levels that the planner gains for a victory.</summary>
    public int Prize { get; set; }

    /// <summary>By the map's level, as <see cref="BasePoint"/>.</summary>
    public LinearModel MaxHp { get; set; } = new();

    public int Border { get; set; }

    /// <summary>How often it comes when a player plans without an item; 0 for those that need one.</summary>
    public sbyte AppearanceRate { get; set; }

    /// <summary>What a victory is worth to each member.</summary>
    public LinearModel BasePoint { get; set; } = new();

    /// <summary>The template of the sheet on which the map's forts stand.</summary>
    public string MapPrefabName { get; set; } = "";

    public string IllustrationType { get; set; } = "";

    /// <summary>What a victory may bring.</summary>
    public List<DropItem> DropItems { get; set; } = [];

    /// <summary>What shows when the map is planned.</summary>
    public string EffectPrefabName { get; set; } = "";
}

[WireType]
public class DropItem
{
    /// <summary>One of them falls.</summary>
    public List<ItemSet> RandomItemSet { get; set; } = [];

    /// <summary>In percent.</summary>
    public int Ratio { get; set; }
}
