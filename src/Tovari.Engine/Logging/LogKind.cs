namespace Tovari.Engine;

/// <summary>The kinds of log entries, numbered as receivers of <see cref="DebugLog.Received"/> expect them.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
