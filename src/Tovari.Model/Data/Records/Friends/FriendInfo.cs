namespace Tovari;

/// <summary>An entry in the list of friends or of players found by a search.</summary>
public class FriendInfo : IFlatSerializable<FriendInfoData>, IBaseFlatSerializable
{
    public FriendInfo()
    {
    }

    /// <summary>Creates an entry. <see cref="UpdateInfoDate"/> becomes the current time.</summary>
    public FriendInfo(
        long userId, string? name, int trophy, CardType? leaderCardType, int giveReinUnitCount, int takeReinUnitCount,
        DateTime lastAccessDate, DateTime acceptDate)
    {
        UserId = userId;
        Name = name;
        Trophy = trophy;
        LeaderCardType = leaderCardType;
        GiveDonation = giveReinUnitCount;
        ReceivedDonation = takeReinUnitCount;
        LastAccessDate = lastAccessDate;
        AcceptDate = acceptDate;
        UpdateInfoDate = TimeService.UtcNow;
    }

    public long UserId { get; set; }

    public string? Name { get; set; }

    public int Trophy { get; set; }

    /// <summary>The type of the friend's leading card; null if he has none, or if the masters don't contain it.</summary>
    public CardType? LeaderCardType { get; set; }

    /// <summary>Reinforcement units that the player has sent to this friend.</summary>
    public int GiveDonation { get; set; }

    /// <summary>Reinforcement units that the player has received from this friend.</summary>
    public int ReceivedDonation { get; set; }

    public DateTime LastAccessDate { get; set; }

    /// <summary>
    /// When the server sent the current <see cref="GiveDonation"/> and <see cref="ReceivedDonation"/>. Older notifications about them are ignored.
    /// </summary>
    public DateTime UpdateInfoDate { get; set; }

    public DateTime AcceptDate { get; set; }

    public Offset<FriendInfoData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var friend = FriendInfoData.CreateFriendInfoData(
            fbb,
            UserId,
            fbb.CreateString(Name),
            Trophy,
            LeaderCardType?.Id ?? 0,
            GiveDonation,
            ReceivedDonation,
            LastAccessDate.ToBinary(),
            UpdateInfoDate.ToBinary(),
            AcceptDate.ToBinary());
        if (finalize)
            FriendInfoData.FinishFriendInfoDataBuffer(fbb, friend);
        return friend;
    }

    public void Deserialize(FriendInfoData data)
    {
        UserId = data.UserId;
        Name = data.Name;
        Trophy = data.Trophy;
        LeaderCardType = data.LeaderCardTypeId == 0 ? null : Master<CardType>.GetOrDefault(data.LeaderCardTypeId);
        GiveDonation = data.GiveDonation;
        ReceivedDonation = data.ReceivedDonation;
        LastAccessDate = DateTime.FromBinary(data.LastAccessDate);
        UpdateInfoDate = DateTime.FromBinary(data.UpdateInfoData);
        AcceptDate = DateTime.FromBinary(data.AcceptDate);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"FriendInfo[UserId:{UserId} Name:{Name} Trophy:{Trophy}]";
}
