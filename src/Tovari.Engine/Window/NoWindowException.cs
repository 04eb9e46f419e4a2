/*
 * Carries the reason no window opens; handlers for PlatformNotSupportedException catch it too.
 */
namespace Tovari.Engine;

public sealed class NoWindowException(string reason) : PlatformNotSupportedException($"No window can be opened: {reason}");
