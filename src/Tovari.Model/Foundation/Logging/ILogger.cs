using Velmora;

namespace Tovari;

/// <summary>Where the program's log calls go. Texts are free; loggers add no format of their own.</summary>
public interface ILogger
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

    void LogResource(string res, int oldAmount, int newAmount, ResourceChangeReason reason, string comm, long userId);

    void LogCastleResource(ResourceType resourceType, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        bool isFree, int purchasePrice, int purchaseAmount, long presentId, string targetName);

    void LogCardResource(Card card, string parameterName, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        long presentId);

    void LogItemResource(Item item, int oldAmount, int newAmount, ResourceChangeReason reason, long userId, long presentId,
        string targetName);

    string GetStackTrace();
}
