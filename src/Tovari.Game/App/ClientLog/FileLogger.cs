/*
 * Formats errors and serious errors as prefixed lines, which go through one locked method to a
 * writer that stays open until disposal.
 */
namespace Tovari;

/// <summary>Writes errors to "log.txt" and ignores everything else. Can replace the usual logger during debugging.</summary>
public sealed class FileLogger : ILogger, IDisposable
{
    public const string FileName = "log.txt";

    /// <summary>
    /// Creating a logger empties an existing file. Each line is flushed at once, so it doesn't
    /// depend on a later Dispose.
    /// </summary>
    private readonly StreamWriter sw = new(FileUtils.GetFullFilename(FileName), append: false) { AutoFlush = true };

    public void Dispose() => sw.Dispose();

    public void Log(string msg)
    {
    }

    public void LogOnClient(string msg)
    {
    }

    public void LogFromClient(string priority, string msg, DateTime dateTime)
    {
    }

    public void LogInfo(string msg)
    {
    }

    public void LogWarning(string msg)
    {
    }

    public void LogError(string msg) => Write("!!E!! " + msg);

    public void LogSerious(string msg) => Write("!!X!! " + msg);

    public void LogKPI(Func<string> func)
    {
    }

    public void LogKPIBlock(Action action)
    {
    }

    public string GetStackTrace() => "";

    private void Write(string line)
    {
        // StreamWriter isn't thread-safe; without the lock, simultaneous errors from several
        // threads could garble the lines.
        lock (sw)
            sw.WriteLine(line);
    }
}
