/*
 * Turns one row of a score ranking into a FlatBuffers table and back. The values themselves are
 * inherited from EventRankingUserData, and this class binds them to
 * ScoreEventRankingUserDataTable.
 */
namespace Tovari;

public class ScoreEventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score, long courseResultId)
    : EventRankingUserData(rank, leaderCardTypeId, userId, userName, score, courseResultId), IFlatSerializable<ScoreEventRankingUserDataTable>, IBaseFlatSerializable
{
    public ScoreEventRankingUserData() : this(0, 0, 0, null, 0, 0)
    {
    }

    public Offset<ScoreEventRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // A row can only be nested in a larger buffer, so a request to finish it as a root fails
        // before anything is written.
        if (finalize)
            throw new NoIdentifierException();
        // The table takes UserId before LeaderCardTypeId, the reverse of the constructor's order.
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
