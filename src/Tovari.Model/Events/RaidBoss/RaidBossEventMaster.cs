using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A raid boss event.</summary>
[WireType]
public partial class RaidBossEventMaster;
