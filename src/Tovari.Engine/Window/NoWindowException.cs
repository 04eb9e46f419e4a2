namespace Tovari.Engine;

/// <summary>Thrown when the game can't open its window.</summary>
public sealed class NoWindowException(string reason) : PlatformNotSupportedException($"No window can be opened: {reason}");
