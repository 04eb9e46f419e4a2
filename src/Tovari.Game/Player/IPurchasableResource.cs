namespace Tovari;

/// <summary>Something that may have been bought with money: for which price, and how much of it.</summary>
public interface IPurchasableResource
{
    int BaseCost { get; }

    int BaseAmount { get; }
}
