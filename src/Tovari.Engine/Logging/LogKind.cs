namespace Tovari.Engine;

/// <summary>The kind of a log entry. Receivers of <see cref="DebugLog.Received"/> depend on the numbers.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
