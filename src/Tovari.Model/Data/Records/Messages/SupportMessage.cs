namespace Tovari;

/// <summary>A message from the operators of the game, which can contain a gift.</summary>
public class SupportMessage : DirectMessage
{
    private readonly string? message;

    public SupportMessage(
        long id, long ownerId, string? ownerName, CardType? leaderCardType, string? title, string? summary, string? message, ItemSet? itemSet)
        : base(id, ownerId, ownerName, leaderCardType)
    {
        this.message = message;
        Title = title;
        Summary = summary;
        ItemSet = itemSet;
    }

    public string? Title { get; }

    public string? Summary { get; }

    public ItemSet? ItemSet { get; }

    public override DirectMessageType Type => DirectMessageType.Support;

    public override string? Message => message;

    /// <summary>Whether the message still contains items to collect. False if this version of the game doesn't support all items.</summary>
    public bool CanCollectGift => HasItemSet() && !ItemSet!.IsEmpty() && ItemSet.IsSupported;

    /// <summary>Returns whether the message was sent with items, even if the player has collected them.</summary>
    public bool HasItemSet() => ItemSet != null && !ItemSet.IsVoid();

    /// <summary>Returns false if the message contains a resource for another platform.</summary>
    public bool IsVisible(ResourcePlatformType resourcePlatformType) =>
        ItemSet == null
        || ItemSet.Resources.TrueForAll(r => ((ItemSet.ResourceData)r.Data).PlatformType is var platform
            && (platform == ResourcePlatformType.ANY || platform == resourcePlatformType));
}
