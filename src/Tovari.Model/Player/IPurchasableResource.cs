namespace Tovari;

/// <summary>A resource that may have been bought for money, with the price and the size of the pack. Both are 0 if it was free.</summary>
public interface IPurchasableResource
{
    int BaseCost { get; }

    int BaseAmount { get; }
}

public static class IPurchasableExtensions
{
    public static bool IsFree(this IPurchasableResource arg) => arg.BaseCost == 0 && arg.BaseAmount == 0;
}
