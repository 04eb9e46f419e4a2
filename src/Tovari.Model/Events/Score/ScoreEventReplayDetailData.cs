/*
 * Carries the figures of one stage between memory and a FlatBuffers table. ScoreEventReplayData
 * keeps these entries in an array and writes them as a vector, whose order is the order of the
 * stages. An entry is therefore only ever a nested table there, never the root of the buffer.
 */
namespace Tovari;

/// <summary>One stage of a player's best run in an event, with its score and the id of its replay.</summary>
public class ScoreEventReplayDetailData : IFlatSerializable<ScoreEventReplayDataDetailTable>, IBaseFlatSerializable, IEqualableReplayVersion
{
    public ScoreEventReplayDetailData()
    {
    }

    public ScoreEventReplayDetailData(
        int stageId, int leaderCardTypeId, long score, long replayId, int replayVersion, int buildVersionAndroid, int buildVersionIOS)
    {
        (StageId, LeaderCardTypeId, Score) = (stageId, leaderCardTypeId, score);
        (ReplayId, ReplayVersion, BuildVersionAndroid, BuildVersionIOS) = (replayId, replayVersion, buildVersionAndroid, buildVersionIOS);
    }

    public int StageId { get; set; }

    public int LeaderCardTypeId { get; set; }

    public long Score { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }

    public Offset<ScoreEventReplayDataDetailTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Only a nested table is supported; asking for a finished root fails before the builder is
        // touched.
        if (finalize)
            throw new NoIdentifierException();
        // All the fields are plain numbers, so no string or vector has to be written before the
        // table.
        return ScoreEventReplayDataDetailTable.CreateScoreEventReplayDataDetailTable(
            fbb, StageId, LeaderCardTypeId, Score, ReplayId, ReplayVersion, BuildVersionAndroid, BuildVersionIOS);
    }

    /// <summary>
    /// Overwrites each property, so nothing from an earlier use of the instance remains.
    /// </summary>
    public void Deserialize(ScoreEventReplayDataDetailTable data)
    {
        StageId = data.StageId;
        LeaderCardTypeId = data.LeaderCardTypeId;
        Score = data.Score;
        ReplayId = data.ReplayId;
        ReplayVersion = data.ReplayVersion;
        BuildVersionAndroid = data.BuildVersionAndroid;
        BuildVersionIOS = data.BuildVersionIOS;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
