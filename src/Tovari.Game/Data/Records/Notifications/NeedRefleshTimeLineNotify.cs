namespace Tovari;

/// <summary>The player's own timeline must be loaded again.</summary>
[WireType]
public class NeedRefleshTimeLineNotify;
