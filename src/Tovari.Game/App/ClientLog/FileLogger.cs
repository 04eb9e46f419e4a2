namespace Tovari;

/// <summary>Writes errors to "log.txt" and drops the rest. It takes the place of the usual logger while someone looks for a fault.</summary>
public sealed class FileLogger : ILogger, IDisposable
{
    public const string FileName = "log.txt";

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

    /// <summary>Any thread may log.</summary>
    private void Write(string line)
    {
        lock (sw)
            sw.WriteLine(line);
    }
}
