namespace Tovari;

/// <summary>Fills a storage by so many percent of what it holds.</summary>
public readonly record struct ResourceShopItemInfo(ResourceType Type, int Ratio);
