namespace Tovari;

/// <summary>The ranking of one score event.</summary>
public class ScoreEventRankingData
    : RankingData<ScoreEventRankingUserData, ScoreEventRankingUserDataTable>, IFlatSerializable<ScoreEventRankingDataTable>, IBaseFlatSerializable
{
    public ScoreEventRankingData()
    {
    }

    /// <summary>Of nobody yet.</summary>
    public ScoreEventRankingData(int eventId) => EventId = eventId;

    public ScoreEventRankingData(
        int eventId, ScoreEventRankingUserData[]? rankers, ScoreEventRankingUserData? myself, int myRankerIndex, ScoreEventRankingUserData? nextBorder)
    {
        EventId = eventId;
        Rankers = rankers;
        this.myself = myself;
        MyRankerIndex = myRankerIndex;
        NextBorder = nextBorder;
    }

    public int EventId { get; set; }

    /// <summary>The row at which the next better prizes begin; null for none.</summary>
    public ScoreEventRankingUserData? NextBorder { get; set; }

    public Offset<ScoreEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var rankers = ScoreEventRankingDataTable.CreateRankersVector(fbb, FlatArray.Serialize(fbb, Rankers ?? []));
        var ranking = ScoreEventRankingDataTable.CreateScoreEventRankingDataTable(
            fbb, EventId, rankers, WriteRow(fbb, Myself), MyRankerIndex, WriteRow(fbb, NextBorder));
        if (finalize)
            ScoreEventRankingDataTable.FinishScoreEventRankingDataTableBuffer(fbb, ranking);
        return ranking;
    }

    public void Deserialize(ScoreEventRankingDataTable data)
    {
        EventId = data.EventId;
        Rankers = ReadRows(data.RankersLength, data.GetRankers);
        myself = ReadRow(data.MySelf);
        MyRankerIndex = data.MyRankerIndex;
        NextBorder = ReadRow(data.NextBorder);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
