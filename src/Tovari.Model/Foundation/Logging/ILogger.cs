namespace Tovari;

/// <summary>Where the program's log calls go. Texts are free; loggers add no format of their own.</summary>
public partial interface ILogger
{
    void Log(string msg);

    /// <summary>A note about this device: progress of downloads, connections, saved files.</summary>
    void LogOnClient(string msg);

    void LogFromClient(string priority, string msg, DateTime dateTime);

    void LogInfo(string msg);

    void LogWarning(string msg);

    void LogError(string msg);

    /// <summary>An error that the makers should hear of at once.</summary>
    void LogSerious(string msg);

    /// <param name="func">Makes the text, only if anybody wants it.</param>
    void LogKPI(Func<string> func);

    string GetStackTrace();
}
