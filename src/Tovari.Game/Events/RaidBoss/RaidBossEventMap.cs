/*
 * Declares RaidBossEventMapData as the table type of a shared map; SerializeRoot has no logic of
 * its own and returns what Make produces for the object.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A map that players attack together.</summary>
public partial class RaidBossEventMap : IFlatSerializable<RaidBossEventMapData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventMapData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventMapData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
