namespace Tovari;

/// <summary>How many reinforcement units a friend has given and received so far.</summary>
[WireType]
public class UpdateFriendReinUnitCountNotify(long userId, int giveDonation, int receivedDonation)
{
    private DateTime notifyDate = TimeService.UtcNow;

    public long UserId { get; private set; } = userId;

    public int GiveDonation { get; private set; } = giveDonation;

    public int ReceivedDonation { get; private set; } = receivedDonation;

    /// <summary>Notices may overtake each other; the latest date counts.</summary>
    public DateTime NotifyDate => notifyDate;
}
