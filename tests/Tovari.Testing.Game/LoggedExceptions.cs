namespace Tovari;

public static class LoggedExceptions
{
    /// <summary>Returns a list to which all exceptions are added that the current world logs from now on.</summary>
    public static List<LogEntry> Record()
    {
        List<LogEntry> exceptions = [];
        DebugLog.Received += entry => exceptions.AddRange(entry.Kind == LogKind.Exception ? [entry] : []);
        return exceptions;
    }
}
