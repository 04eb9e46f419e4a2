using Tovari.Engine;

namespace Tovari;

/// <summary>Shares the pictures that a battle needs again and again.</summary>
public sealed class UnitTextureManager
{
    private readonly Dictionary<int, UnitTextureData> unitTextureDatas = [];

    public static UnitTextureManager Instance => World.Current.State<UnitTextureManager>();

    /// <summary>A new one for the caller alone.</summary>
    public UnitTextureData GetUnitTextureData(CardType cardType) => new(cardType);

    public UnitTextureData GetUnitTextureDataCache(CardType cardType)
    {
        if (!unitTextureDatas.TryGetValue(cardType.Id, out var known))
            unitTextureDatas[cardType.Id] = known = new UnitTextureData(cardType);
        return known;
    }

    public void CacheUnitTextureData(CardType cardType) => GetUnitTextureDataCache(cardType);

    public void ClearTextureDictionarys()
    {
        foreach (var data in unitTextureDatas.Values)
            data.Destroy();
        unitTextureDatas.Clear();
    }
}
