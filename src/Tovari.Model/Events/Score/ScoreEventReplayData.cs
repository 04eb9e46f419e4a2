namespace Tovari;

/// <summary>A player's best run in an event, with the ids of its replays.</summary>
public class ScoreEventReplayData : IFlatSerializable<ScoreEventReplayDataTable>, IBaseFlatSerializable
{
    public ScoreEventReplayData()
    {
    }

    public ScoreEventReplayData(ScoreEventCourseRank courseRank, ScoreEventReplayDetailData[]? details) =>
        (CourseRank, Details) = (courseRank, details);

    public ScoreEventCourseRank CourseRank { get; set; }

    /// <summary>One entry per played stage, in the order of the course; null for none.</summary>
    public ScoreEventReplayDetailData[]? Details { get; set; }

    public Offset<ScoreEventReplayDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var details = ScoreEventReplayDataTable.CreateDetailsVector(fbb, FlatArray.Serialize(fbb, Details ?? []));
        var replays = ScoreEventReplayDataTable.CreateScoreEventReplayDataTable(fbb, CourseRank, details);
        if (finalize)
            ScoreEventReplayDataTable.FinishScoreEventReplayDataTableBuffer(fbb, replays);
        return replays;
    }

    public void Deserialize(ScoreEventReplayDataTable data)
    {
        CourseRank = data.CourseRank;
        Details = data.DetailsLength > 0
            ? FlatArray.Deserialize<ScoreEventReplayDetailData, ScoreEventReplayDataDetailTable>(data.DetailsLength, data.GetDetails)
            : null;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
