namespace Tovari;

/// <summary>The player with this id is no friend any more.</summary>
[WireType]
public class RemoveFriendNotify
{
    public long Id { get; set; }
}
