namespace Tovari;

public static class LoggedExceptions
{
    /// <summary>Returns a list that collects the exceptions logged by the current world from now on.</summary>
    public static List<LogEntry> Record()
    {
        List<LogEntry> exceptions = [];
        DebugLog.Received += entry => exceptions.AddRange(entry.Kind == LogKind.Exception ? [entry] : []);
        return exceptions;
    }
}
