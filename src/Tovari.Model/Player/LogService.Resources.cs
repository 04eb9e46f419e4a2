/*
 * Passes its arguments unchanged to the object that Get() returns, which is asked for anew on each
 * call; while that is null, the call does nothing.
 */
using Velmora;

namespace Tovari;

/// <summary>The methods in this file log what players gain and spend. The game doesn't call them.</summary>
public static partial class LogService
{
    /// <summary>
    /// Takes the resource as a string, so the compiler can't catch a misspelt one, unlike the
    /// ResourceType of LogCastleResource.
    /// </summary>
    public static void LogResource(string res, int oldAmount, int newAmount, ResourceChangeReason reason, string comm, long userId)
        => Get()?.LogResource(res, oldAmount, newAmount, reason, comm, userId);

    public static void LogCastleResource(ResourceType resourceType, int oldAmount, int newAmount, ResourceChangeReason reason,
        long userId, bool isFree, int purchasePrice, int purchaseAmount, long presentId, string targetName)
        => Get()?.LogCastleResource(resourceType, oldAmount, newAmount, reason, userId, isFree, purchasePrice, purchaseAmount,
            presentId, targetName);

    /// <summary>
    /// The two ids are adjacent and both long, so swapping them compiles without an error.
    /// </summary>
    public static void LogCardResource(Card card, string parameterName, int oldAmount, int newAmount, ResourceChangeReason reason,
        long userId, long presentId)
        => Get()?.LogCardResource(card, parameterName, oldAmount, newAmount, reason, userId, presentId);

    /// <summary>
    /// Here presentId directly follows userId, whereas LogCastleResource has the purchase data
    /// between them.
    /// </summary>
    public static void LogItemResource(Item item, int oldAmount, int newAmount, ResourceChangeReason reason, long userId,
        long presentId, string targetName)
        => Get()?.LogItemResource(item, oldAmount, newAmount, reason, userId, presentId, targetName);
}
