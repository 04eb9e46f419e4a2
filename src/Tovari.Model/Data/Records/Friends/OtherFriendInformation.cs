/*
 * Carries the answer through a FlatBuffers table and back, keeping an absent player as null.
 */
namespace Tovari;

/// <summary>The server's response to a query for another player.</summary>
public class OtherFriendInformation : IFlatSerializable<OtherFriendInformationData>, IBaseFlatSerializable
{
    /// <summary>Null if the query failed.</summary>
    public Player? Player { get; set; }

    public bool IsFriend { get; set; }

    public GetOtherPlayerResult GetOtherPlayerResult { get; set; }

    public int LeagueRate { get; set; }

    public Offset<OtherFriendInformationData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The child table must be complete before its parent is begun, and only the root finishes
        // the buffer. A null player gives offset 0, which omits the field.
        var player = Player?.Serialize(fbb, false) ?? default;
        var information = OtherFriendInformationData.CreateOtherFriendInformationData(
            fbb, player, IsFriend, GetOtherPlayerResult, LeagueRate);
        if (finalize)
            OtherFriendInformationData.FinishOtherFriendInformationDataBuffer(fbb, information);
        return information;
    }

    public void Deserialize(OtherFriendInformationData data)
    {
        // Clears a player left from an earlier read, since the block below runs only if the table
        // has one.
        Player = null;
        if (data.Player is { } player)
        {
            Player = new Player();
            Player.Deserialize(player);
        }

        IsFriend = data.IsFriend;
        GetOtherPlayerResult = data.GetOtherPlayerResult;
        LeagueRate = data.LeagueRate;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
