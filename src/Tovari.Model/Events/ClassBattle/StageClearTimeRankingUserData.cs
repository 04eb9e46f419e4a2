/*
 * Represents one row of a stage's ranking, with the numbers that identify the replay of the win
 * and its versions. Serialize writes the row into a buffer that someone else finishes, and
 * Deserialize replaces all values of an existing object with those of a table. A new property has
 * to be added to both.
 */
namespace Tovari;

/// <summary>A player's fastest win of a story stage.</summary>
public class StageClearTimeRankingUserData(
    int rank, int leaderCardTypeId, long userId, string? userName, int clearTime, long replayId, int replayVersion,
    int buildVersionAndroid, int buildVersionIOS)
    : RankingUserData(rank, leaderCardTypeId, userId, userName),
        IFlatSerializable<StageClearTimeRankingUserDataTable>, IBaseFlatSerializable, IEqualableReplayVersion
{
    public StageClearTimeRankingUserData() : this(0, 0, 0, null, 0, 0, 0, 0, 0)
    {
    }

    /// <summary>In frames, 50 a second.</summary>
    public int ClearTime { get; set; } = clearTime;

    public long ReplayId { get; set; } = replayId;

    public int ReplayVersion { get; set; } = replayVersion;

    public int BuildVersionAndroid { get; set; } = buildVersionAndroid;

    public int BuildVersionIOS { get; set; } = buildVersionIOS;

    public Offset<StageClearTimeRankingUserDataTable> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The row can only be nested in another table. Finishing it as a root is refused before
        // anything is written to the builder.
        if (finalize)
            throw new NoIdentifierException();
        // The arguments are matched by position, and their order differs from the constructor's:
        // here the user id precedes the leader card. Swapping neighbours of the same type, such as
        // the two build versions, would compile and silently mix up the values.
        return StageClearTimeRankingUserDataTable.CreateStageClearTimeRankingUserDataTable(
            fbb, Rank, UserId, LeaderCardTypeId, fbb.CreateString(UserName), ClearTime, ReplayId, ReplayVersion,
            BuildVersionAndroid, BuildVersionIOS);
    }

    public void Deserialize(StageClearTimeRankingUserDataTable data)
    {
        Rank = data.Rank;
        UserId = data.UserId;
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
