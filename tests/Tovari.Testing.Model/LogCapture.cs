/*
 * Swaps the static LogService.Logger for a proxy whose queue this object shares, so nested
 * captures must be disposed of in reverse order to restore the right logger.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari;

/// <summary>Replaces the logger until this object is disposed of. Records only the messages of LogWarning and LogError.</summary>
public sealed class LogCapture : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so this still reads the logger about to
    /// be replaced.
    /// </summary>
    private readonly ILogger? previousLogger = LogService.Logger;

    public LogCapture()
    {
        LogService.Logger = DispatchProxy.Create<ILogger, CapturingLogger>();
        Messages = ((CapturingLogger)LogService.Logger).Messages;
    }

    public ConcurrentQueue<string> Messages { get; }

    public void Dispose() => LogService.Logger = previousLogger;

    public class CapturingLogger : DispatchProxy
    {
        public ConcurrentQueue<string> Messages { get; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            // The first argument must be a string, or the cast throws into the logging caller.
            if (method!.Name is nameof(ILogger.LogWarning) or nameof(ILogger.LogError))
                Messages.Enqueue((string)arguments![0]!);
            return method.ReturnType == typeof(string) ? "" : null;
        }
    }
}
