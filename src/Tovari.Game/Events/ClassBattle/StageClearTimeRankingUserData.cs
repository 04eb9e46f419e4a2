/*
 * Carries one ranking entry to and from its FlatBuffers table, adding a clear time, a replay id
 * and three version numbers to the fields of RankingUserData. Serialize writes the values into a
 * builder and Deserialize overwrites them from a table, so a field added here has to be put in
 * both.
 */
namespace Tovari;

/// <summary>A player's fastest win of a story stage.</summary>
public class StageClearTimeRankingUserData
    : RankingUserData, IFlatSerializable<StageClearTimeRankingUserDataTable>, IBaseFlatSerializable, IEqualableReplayVersion
{
    public StageClearTimeRankingUserData()
    {
    }

    public StageClearTimeRankingUserData(
        int rank, int leaderCardTypeId, long userId, string? userName, int clearTime, long replayId, int replayVersion,
        int buildVersionAndroid, int buildVersionIOS)
    {
        (Rank, LeaderCardTypeId, UserId, UserName, ClearTime) = (rank, leaderCardTypeId, userId, userName, clearTime);
        (ReplayId, ReplayVersion, BuildVersionAndroid, BuildVersionIOS) = (replayId, replayVersion, buildVersionAndroid, buildVersionIOS);
    }

    /// <summary>In frames, 50 a second.</summary>
    public int ClearTime { get; set; }

    public long ReplayId { get; set; }

    public int ReplayVersion { get; set; }

    public int BuildVersionAndroid { get; set; }

    public int BuildVersionIOS { get; set; }

    public Offset<StageClearTimeRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Checked first, so a refused call leaves the builder untouched.
        if (finalize)
            throw new NoIdentifierException();
        // The name's string is written while the arguments are evaluated, before the table is
        // begun, since FlatBuffers can't nest the two. UserId comes before LeaderCardTypeId here,
        // the other way round than in the constructor.
        return StageClearTimeRankingUserDataTable.CreateStageClearTimeRankingUserDataTable(
            fbb, Rank, UserId, LeaderCardTypeId, fbb.CreateString(UserName), ClearTime, ReplayId, ReplayVersion,
            BuildVersionAndroid, BuildVersionIOS);
    }

    public void Deserialize(StageClearTimeRankingUserDataTable data)
    {
        Rank = data.Rank;
        UserId = data.UserId;
        // The table spells this accessor LearderCardTypeId, unlike the property it fills.
        LeaderCardTypeId = data.LearderCardTypeId;
        UserName = data.UserName;
        ClearTime = data.ClearTime;
        ReplayId = data.ReplayId;
        ReplayVersion = data.ReplayVersion;
        BuildVersionAndroid = data.BuildVersionAndroid;
        BuildVersionIOS = data.BuildVersionIOS;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
