/*
 * Tells whether a purchasable resource has neither a cost nor an amount recorded.
 */
namespace Tovari;

public static class IPurchasableExtensions
{
    public static bool IsFree(this IPurchasableResource arg) => arg.BaseCost == 0 && arg.BaseAmount == 0;
}
