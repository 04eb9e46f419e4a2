using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari;

/// <summary>Records warnings and errors that are logged until this object is disposed of. Only for tests of the collection "Clock".</summary>
public sealed class LogCapture : IDisposable
{
    private readonly ILogger? former = LogService.Logger;

    public LogCapture()
    {
        LogService.Logger = DispatchProxy.Create<ILogger, CapturingLogger>();
        Complaints = ((CapturingLogger)LogService.Logger).Complaints;
    }

    public ConcurrentQueue<string> Complaints { get; }

    public void Dispose() => LogService.Logger = former;

    public class CapturingLogger : DispatchProxy
    {
        public ConcurrentQueue<string> Complaints { get; } = [];

        protected override object? Invoke(MethodInfo? operation, object?[]? arguments)
        {
            if (operation!.Name is nameof(ILogger.LogWarning) or nameof(ILogger.LogError))
                Complaints.Enqueue((string)arguments![0]!);
            return operation.ReturnType == typeof(string) ? "" : null;
        }
    }
}
