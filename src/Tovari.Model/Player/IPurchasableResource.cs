namespace Tovari;

/// <summary>Something that may have been bought with money: for which price, and how much of it.</summary>
public interface IPurchasableResource
{
    int BaseCost { get; }

    int BaseAmount { get; }
}

public static class IPurchasableExtensions
{
    public static bool IsFree(this IPurchasableResource arg) => arg.BaseCost == 0 && arg.BaseAmount == 0;
}
