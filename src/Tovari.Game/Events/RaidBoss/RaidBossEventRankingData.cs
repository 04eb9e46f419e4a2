using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The ranking of one raid.</summary>
public class RaidBossEventRankingData
    : RankingData<RaidBossEventRankingUserData, RaidBossEventRankingUserDataTable>, IFlatSerializable<RaidBossEventRankingDataTable>, IBaseFlatSerializable
{
    public RaidBossEventRankingData()
    {
    }

    /// <summary>Of nobody yet.</summary>
    public RaidBossEventRankingData(int eventId) => EventId = eventId;

    public RaidBossEventRankingData(
        int eventId, RaidBossEventRankingUserData[]? rankers, RaidBossEventRankingUserData? myself, int myRankerIndex, RaidBossEventRankingUserData? nextBorder)
    {
        EventId = eventId;
        Rankers = rankers;
        this.myself = myself;
        MyRankerIndex = myRankerIndex;
        NextBorder = nextBorder;
    }

    public int EventId { get; set; }

    /// <summary>The row at which the next better prizes begin; null for none.</summary>
    public RaidBossEventRankingUserData? NextBorder { get; set; }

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
