/*
 * Holds an event's ranking and converts it to and from its FlatBuffers table. The inherited Write
 * and Read do the conversion; this class only hands them the generated functions and fields of its
 * own table type.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

public class RaidBossEventRankingData(
    int eventId, RaidBossEventRankingUserData[]? rankers, RaidBossEventRankingUserData? myself, int myRankerIndex, RaidBossEventRankingUserData? nextBorder)
    : EventRankingData<RaidBossEventRankingUserData, RaidBossEventRankingUserDataTable>(eventId, rankers, myself, myRankerIndex, nextBorder),
        IFlatSerializable<RaidBossEventRankingDataTable>, IBaseFlatSerializable
{
    public RaidBossEventRankingData() : this(0)
    {
    }

    /// <summary>Creates an empty ranking.</summary>
    public RaidBossEventRankingData(int eventId) : this(eventId, null, null, -1, null)
    {
    }

    public Offset<RaidBossEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
        => Write(fbb, finalize, RaidBossEventRankingDataTable.CreateRankersVector, RaidBossEventRankingDataTable.CreateRaidBossEventRankingDataTable, RaidBossEventRankingDataTable.FinishRaidBossEventRankingDataTableBuffer);

    /// <summary>
    /// The rows are read through the table's length and indexed getter, then passed on with the
    /// player's own row, his index and the next border.
    /// </summary>
    public void Deserialize(RaidBossEventRankingDataTable data)
        => Read(data.EventId, ReadRows(data.RankersLength, data.GetRankers), data.MySelf, data.MyRankerIndex, data.NextBorder);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
