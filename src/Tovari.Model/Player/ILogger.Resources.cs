using Velmora;

namespace Tovari;

/// <summary>What players gain and spend. A client has nobody to tell it to, so loggers only take it up who keep books.</summary>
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
