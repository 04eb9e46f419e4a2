namespace Tovari;

/// <summary>The value by which the players of a score event are ranked.</summary>
public enum ScoreEventRankingType : byte
{
    /// <summary>All points that the player has earned in the event.</summary>
    TotalScore,

    /// <summary>The most points that the player has received for finishing a run.</summary>
    HighScore,
}

public enum ScoreEventRankingFocusType : byte
{
    All,
    Friends,
}

public class ScoreEventRankingData(
    int eventId, ScoreEventRankingUserData[]? rankers, ScoreEventRankingUserData? myself, int myRankerIndex, ScoreEventRankingUserData? nextBorder)
    : EventRankingData<ScoreEventRankingUserData, ScoreEventRankingUserDataTable>(eventId, rankers, myself, myRankerIndex, nextBorder),
        IFlatSerializable<ScoreEventRankingDataTable>, IBaseFlatSerializable
{
    public ScoreEventRankingData() : this(0)
    {
    }

    /// <summary>Creates an empty ranking.</summary>
    public ScoreEventRankingData(int eventId) : this(eventId, null, null, -1, null)
    {
    }

    public Offset<ScoreEventRankingDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
        => Write(fbb, finalize, ScoreEventRankingDataTable.CreateRankersVector, ScoreEventRankingDataTable.CreateScoreEventRankingDataTable, ScoreEventRankingDataTable.FinishScoreEventRankingDataTableBuffer);

    public void Deserialize(ScoreEventRankingDataTable data)
        => Read(data.EventId, ReadRows(data.RankersLength, data.GetRankers), data.MySelf, data.MyRankerIndex, data.NextBorder);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
