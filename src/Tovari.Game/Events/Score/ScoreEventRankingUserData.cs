/*
 * Carries one score ranking entry to and from its FlatBuffers table, adding the score and its
 * run's number to the fields of RankingUserData. A new field needs a place in both Serialize and
 * Deserialize.
 */
namespace Tovari;

/// <summary>A player's score in a score event.</summary>
public class ScoreEventRankingUserData : RankingUserData, IFlatSerializable<ScoreEventRankingUserDataTable>, IBaseFlatSerializable
{
    public ScoreEventRankingUserData()
    {
    }

    public ScoreEventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score, long courseResultId)
    {
        (Rank, LeaderCardTypeId, UserId, UserName) = (rank, leaderCardTypeId, userId, userName);
        (Score, CourseResultId) = (score, courseResultId);
    }

    public long Score { get; set; }

    /// <summary>The run that made the score; its replays are asked for by this number.</summary>
    public long CourseResultId { get; set; }

    public Offset<ScoreEventRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // This guard comes before the first write, so a refusal adds nothing to the builder.
        if (finalize)
            throw new NoIdentifierException();
        // CreateString runs before the table is begun, because FlatBuffers doesn't allow a string
        // to be written inside an open table. The order is UserId, then LeaderCardTypeId, unlike
        // the constructor's.
        return ScoreEventRankingUserDataTable.CreateScoreEventRankingUserDataTable(
            fbb, Rank, UserId, LeaderCardTypeId, fbb.CreateString(UserName), Score, CourseResultId);
    }

    public void Deserialize(ScoreEventRankingUserDataTable data)
    {
        Rank = data.Rank;
        UserId = data.UserId;
        LeaderCardTypeId = data.LeaderCardTypeId;
        UserName = data.UserName;
        Score = data.Score;
        CourseResultId = data.CourseResultId;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
