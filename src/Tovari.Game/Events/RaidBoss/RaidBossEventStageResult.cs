/*
 * Gives a single battle's result the table type RaidBossEventStageResultData under the shared
 * serializer interfaces; SerializeRoot obtains the byte array by passing the object to Make.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>One battle on a map.</summary>
public partial class RaidBossEventStageResult : IFlatSerializable<RaidBossEventStageResultData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventStageResultData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventStageResultData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
