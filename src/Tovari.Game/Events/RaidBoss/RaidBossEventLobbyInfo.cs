/*
 * Makes the lobby's list of maps a flat-serializable type whose table is RaidBossEventLobbyData,
 * not a name ending in Info; SerializeRoot delegates to Make.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The maps that a player may join.</summary>
public partial class RaidBossEventLobbyInfo : IFlatSerializable<RaidBossEventLobbyData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventLobbyData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventLobbyData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
