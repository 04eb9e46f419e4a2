/*
 * Names RaidBossEventBattleHistoryData as the FlatBuffers table of a map's battle history, and
 * leaves the building of a root byte array to Make, which receives this object.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The battles fought on one map.</summary>
public partial class RaidBossEventBattleHistory : IFlatSerializable<RaidBossEventBattleHistoryData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventBattleHistoryData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventBattleHistoryData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
