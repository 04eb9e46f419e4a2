using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A kind of map that players attack together.</summary>
[WireType]
public partial class RaidBossEventMapType;
