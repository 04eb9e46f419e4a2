using Velmora;

namespace Tovari;

/// <summary>The methods in this file are meant to log what players gain and spend. The game never calls them; by default they do nothing.</summary>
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
