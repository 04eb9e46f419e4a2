using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The logger of the client. Writes warnings, client messages and serious errors to the client log and ignores everything else. The constructor
/// limits <see cref="DebugLog"/> to exceptions and engine warnings, so <see cref="LogError"/> has no effect either.
/// </summary>
public class EngineDebugLogger : ILogger
{
    public EngineDebugLogger() => DebugLog.Enabled = false;

    public static ILogger CreateLogger() => new EngineDebugLogger();

    public void Log(string msg)
    {
    }

    public void LogOnClient(string msg) => ClientLogManager.GetRecorder().AddLog("", msg, "");

    public void LogFromClient(string priority, string msg, DateTime dateTime)
    {
    }

    public void LogInfo(string msg)
    {
    }

    public void LogWarning(string msg) => ClientLogManager.GetRecorder().AddLog("!W!", msg, "");

    public void LogError(string msg) => DebugLog.LogError("!!E!!" + msg);

    public void LogSerious(string msg)
    {
        DebugLog.LogWarning("!!X!! " + msg);
        ClientLogManager.ProcessException(msg, GetStackTrace(), LogKind.Error);
    }

    public void LogKPI(Func<string> func)
    {
    }

    public string GetStackTrace() => "";
}
