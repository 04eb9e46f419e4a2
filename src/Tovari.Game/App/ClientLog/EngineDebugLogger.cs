using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>
/// The client's logger: warnings and notes go to the client log, serious errors are sent off at once, and the rest is
/// dropped. Making one switches the engine's debug log off.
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

    public void LogResource(string res, int oldAmount, int newAmount, ResourceChangeReason reason, string comm, long userId)
    {
    }

    public void LogCastleResource(ResourceType resourceType, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        bool isFree, int purchasePrice, int purchaseAmount, long presentId, string targetName)
    {
    }

    public void LogCardResource(Card card, string parameterName, int oldAmount, int newAmount, ResourceChangeReason reason,
        long userId, long presentId)
    {
    }

    public void LogItemResource(Item item, int oldAmount, int newAmount, ResourceChangeReason reason, long userId, long presentId,
        string targetName)
    {
    }

    public string GetStackTrace() => "";
}
