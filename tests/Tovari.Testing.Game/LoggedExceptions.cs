namespace Tovari;

public static class LoggedExceptions
{
    /// <summary>Records the exceptions that the current world logs from now on in the returned list.</summary>
    public static List<LogEntry> Record()
    {
        List<LogEntry> exceptions = [];
        DebugLog.Received += entry => exceptions.AddRange(entry.Kind == LogKind.Exception ? [entry] : []);
        return exceptions;
    }
}
