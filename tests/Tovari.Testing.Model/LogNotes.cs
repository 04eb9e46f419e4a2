using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari;

/// <summary>Records the warnings and errors of the game's log until it is disposed of. Only for tests of the collection "Clock".</summary>
public sealed class LogNotes : IDisposable
{
    private readonly ILogger? former = LogService.Logger;

    public LogNotes()
    {
        LogService.Logger = DispatchProxy.Create<ILogger, Notebook>();
        Complaints = ((Notebook)LogService.Logger).Complaints;
    }

    public ConcurrentQueue<string> Complaints { get; }

    public void Dispose() => LogService.Logger = former;

    public class Notebook : DispatchProxy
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
