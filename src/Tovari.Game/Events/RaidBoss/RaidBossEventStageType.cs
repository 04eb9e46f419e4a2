/*
 * Binds a fort's description to RaidBossEventStageTypeData, the table type that the serializer
 * interface names; the root byte array comes from Make, called with this object.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>One of a map's three forts.</summary>
public partial class RaidBossEventStageType : IFlatSerializable<RaidBossEventStageTypeData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventStageTypeData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventStageTypeData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
