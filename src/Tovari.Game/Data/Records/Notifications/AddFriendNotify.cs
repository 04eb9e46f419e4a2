namespace Tovari;

/// <summary>Somebody became a friend.</summary>
[WireType]
public class AddFriendNotify
{
    public FriendInfo? FriendInfo { get; set; }
}
