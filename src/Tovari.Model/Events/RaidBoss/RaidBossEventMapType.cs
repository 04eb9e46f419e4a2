using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A kind of map that players attack together.</summary>
[WireType]
public partial class RaidBossEventMapType
{
    /// <summary>The template of the sheet on which the map's forts stand.</summary>
    public string MapPrefabName { get; set; } = "";
}
