/*
 * Converts one ranking row to and from its FlatBuffers table. A row can be written only as part of
 * a larger table, since Serialize refuses to finish a buffer with it.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A player's points in a raid boss event, or on one of its maps.</summary>
public class RaidBossEventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score)
    : EventRankingUserData(rank, leaderCardTypeId, userId, userName, score, 0), IFlatSerializable<RaidBossEventRankingUserDataTable>, IBaseFlatSerializable
{
    public RaidBossEventRankingUserData() : this(0, 0, 0, null, 0)
    {
    }

    public Offset<RaidBossEventRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        if (finalize)
            throw new NoIdentifierException();
        // The name's string is created while the arguments are evaluated, before the table begins,
        // because FlatBuffers forbids creating a string inside an open table.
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
