namespace Tovari.Engine;

/// <summary>The player's desktop can't show the game, whatever else the machine can.</summary>
public sealed class NoWindowException(string reason) : PlatformNotSupportedException($"No window can be opened: {reason}");
