/*
 * Connects a raid's ranking with its table type, which ends in Table because the class itself
 * already ends in Data; SerializeRoot relies on Make for the bytes.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The ranking of one raid.</summary>
public partial class RaidBossEventRankingData : IFlatSerializable<RaidBossEventRankingDataTable>, IBaseFlatSerializable
{
    public Offset<RaidBossEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossEventRankingDataTable data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
