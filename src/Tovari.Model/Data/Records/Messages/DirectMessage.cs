/*
 * Holds the data about a message's sender, while subclasses supply the type and the text. The base
 * constructor sets the sender's values once. CreateDate isn't among its parameters, so it stays at
 * DateTime.MinValue until it is set separately.
 */
namespace Tovari;

/// <summary>A private message to the player.</summary>
[WireType]
public abstract class DirectMessage(long id, long ownerId, string? ownerName, CardType? leaderCardType)
{
    public long Id { get; private set; } = id;

    /// <summary>Id of the sender.</summary>
    public long OwnerId { get; private set; } = ownerId;

    public string? Name { get; private set; } = ownerName;

    public CardType? LeaderType { get; private set; } = leaderCardType;

    /// <summary>-1 if the sender has no leading card.</summary>
    public int LeaderTypeId { get; private set; } = leaderCardType?.Id ?? -1;

    public DateTime CreateDate { get; set; }

    public abstract DirectMessageType Type { get; }

    public abstract string? Message { get; }
}

public enum DirectMessageType : byte
{
    Message,
    FriendRequest,
    Support,
}

public class DirectMessageTypeComparer : IEqualityComparer<DirectMessageType>
{
    public static readonly DirectMessageTypeComparer Instance = new();

    public bool Equals(DirectMessageType x, DirectMessageType y) => x == y;

    /// <summary>
    /// Equal types give equal hashes, because the hash is the numeric value, for example 2 for
    /// Support.
    /// </summary>
    public int GetHashCode(DirectMessageType obj) => (int)obj;
}

public class FriendRequestMessage(long id, long ownerId, string? ownerName, CardType? leaderCardType)
    : DirectMessage(id, ownerId, ownerName, leaderCardType)
{
    public override DirectMessageType Type => DirectMessageType.FriendRequest;

    /// <summary>
    /// Looked up in UIStrings on each read; the message itself stores no text.
    /// </summary>
    public override string? Message => UIStrings.Get("FRIEND_REQUEST_RECEIVED");
}
