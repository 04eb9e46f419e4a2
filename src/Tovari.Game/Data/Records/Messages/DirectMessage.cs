/*
 * The common part of messages to one player: the constructor fixes id, sender and leading card,
 * while subclasses supply the type and the text.
 */
namespace Tovari;

/// <summary>A message to the player alone.</summary>
[WireType]
public abstract class DirectMessage(long id, long ownerId, string? ownerName, CardType? leaderCardType)
{
    public long Id { get; private set; } = id;

    /// <summary>The sender.</summary>
    public long OwnerId { get; private set; } = ownerId;

    public string? Name { get; private set; } = ownerName;

    public CardType? LeaderType { get; private set; } = leaderCardType;

    /// <summary>-1 without a leading card.</summary>
    public int LeaderTypeId { get; private set; } = leaderCardType?.Id ?? -1;

    /// <summary>
    /// Not set by the constructor, so whoever creates the message has to assign it.
    /// </summary>
    public DateTime CreateDate { get; set; }

    public abstract DirectMessageType Type { get; }

    public abstract string? Message { get; }
}
