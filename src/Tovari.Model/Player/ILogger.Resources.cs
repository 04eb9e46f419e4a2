using Velmora;

namespace Tovari;

/// <summary>Logs what players gain and spend. The default methods do nothing.</summary>
public partial interface ILogger
{
    void LogResource(string res, int oldAmount, int newAmount, ResourceChangeReason reason, string comm, long userId)
    {
    }

    void LogCastleResource(ResourceType resourceType, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        bool isFree, int purchasePrice, int purchaseAmount, long presentId, string targetName)
    {
    }

    void LogCardResource(Card card, string parameterName, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        long presentId)
    {
    }

    void LogItemResource(Item item, int oldAmount, int newAmount, ResourceChangeReason reason, long userId, long presentId,
        string targetName)
    {
    }
}
