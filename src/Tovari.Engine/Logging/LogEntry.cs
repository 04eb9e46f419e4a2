/*
 * Carries one message from DebugLog to its handlers.
 */
namespace Tovari.Engine;

/// <summary>
/// DebugLog sets StackTrace to "", not null, without a trace.
/// </summary>
public readonly record struct LogEntry(LogKind Kind, string Text, string StackTrace);
