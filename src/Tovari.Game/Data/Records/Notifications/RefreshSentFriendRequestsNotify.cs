namespace Tovari;

/// <summary>The number of sent friend requests has changed.</summary>
[WireType]
public class RefreshSentFriendRequestsNotify;
