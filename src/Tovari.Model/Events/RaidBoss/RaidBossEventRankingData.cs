using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The ranking of one raid.</summary>
public class RaidBossEventRankingData(
    int eventId, RaidBossEventRankingUserData[]? rankers, RaidBossEventRankingUserData? myself, int myRankerIndex, RaidBossEventRankingUserData? nextBorder)
    : EventRankingData<RaidBossEventRankingUserData, RaidBossEventRankingUserDataTable>(eventId, rankers, myself, myRankerIndex, nextBorder),
        IFlatSerializable<RaidBossEventRankingDataTable>, IBaseFlatSerializable
{
    public RaidBossEventRankingData() : this(0)
    {
    }

    /// <summary>Of nobody yet.</summary>
    public RaidBossEventRankingData(int eventId) : this(eventId, null, null, -1, null)
    {
    }

    public Offset<RaidBossEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var rankers = RaidBossEventRankingDataTable.CreateRankersVector(fbb, FlatArray.Serialize(fbb, Rankers ?? []));
        var ranking = RaidBossEventRankingDataTable.CreateRaidBossEventRankingDataTable(
            fbb, EventId, rankers, WriteRow(fbb, Myself), MyRankerIndex, WriteRow(fbb, NextBorder));
        if (finalize)
            RaidBossEventRankingDataTable.FinishRaidBossEventRankingDataTableBuffer(fbb, ranking);
        return ranking;
    }

    public void Deserialize(RaidBossEventRankingDataTable data)
    {
        EventId = data.EventId;
        Rankers = ReadRows(data.RankersLength, data.GetRankers);
        myself = ReadRow(data.MySelf);
        MyRankerIndex = data.MyRankerIndex;
        NextBorder = ReadRow(data.NextBorder);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
