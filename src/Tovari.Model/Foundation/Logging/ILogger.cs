namespace Tovari;

/// <summary>Receives the program's log messages. They are complete texts, not format strings.</summary>
public partial interface ILogger
{
    void Log(string msg);

    /// <summary>Logs an event on this device, such as a download, a new connection or a saved file.</summary>
    void LogOnClient(string msg);

    void LogFromClient(string priority, string msg, DateTime dateTime);

    void LogInfo(string msg);

    void LogWarning(string msg);

    void LogError(string msg);

    /// <summary>Logs a serious error. When it occurs for the first time, the game sends its log to the server.</summary>
    void LogSerious(string msg);

    /// <param name="func">Creates the text. Only called by loggers that record KPIs.</param>
    void LogKPI(Func<string> func);

    string GetStackTrace();
}
