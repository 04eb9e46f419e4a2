/*
 * Ties a map's player ranking to the table type RaidBossEventBattleRankingData; a caller that
 * wants bytes uses SerializeRoot, which only forwards the object to Make.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The players who fought on one map, best first.</summary>
public partial class RaidBossEventBattleRanking : IFlatSerializable<RaidBossEventBattleRankingData>, IBaseFlatSerializable
{
    public Offset<RaidBossEventBattleRankingData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventBattleRankingData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
