namespace Tovari;

/// <summary>The friend list must be loaded again.</summary>
[WireType]
public class NeedRefleshFriendListNotify;
