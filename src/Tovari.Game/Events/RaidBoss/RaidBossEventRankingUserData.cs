/*
 * Carries one raid ranking entry to and from its FlatBuffers table, adding a score to the fields
 * of RankingUserData. Serialize and Deserialize have to cover the same fields.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A player's points in a raid, or on one of its maps.</summary>
public class RaidBossEventRankingUserData : RankingUserData, IFlatSerializable<RaidBossEventRankingUserDataTable>, IBaseFlatSerializable
{
    public RaidBossEventRankingUserData()
    {
    }

    public RaidBossEventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score)
    {
        (Rank, LeaderCardTypeId, UserId, UserName) = (rank, leaderCardTypeId, userId, userName);
        Score = score;
    }

    public long Score { get; set; }

    /// <summary>Raids have no courses: always 0.</summary>
    public long CourseResultId { get; set; }

    public Offset<RaidBossEventRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Thrown before anything is written, so the builder stays as it was.
        if (finalize)
            throw new NoIdentifierException();
        // The string argument is evaluated first, so it is complete before the table begins, as
        // FlatBuffers requires. CourseResultId isn't passed and so doesn't travel; Deserialize
        // leaves it alone.
        return RaidBossEventRankingUserDataTable.CreateRaidBossEventRankingUserDataTable(
            fbb, Rank, UserId, LeaderCardTypeId, fbb.CreateString(UserName), Score);
    }

    public void Deserialize(RaidBossEventRankingUserDataTable data)
    {
        Rank = data.Rank;
        UserId = data.UserId;
        LeaderCardTypeId = data.LeaderCardTypeId;
        UserName = data.UserName;
        Score = data.Score;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
