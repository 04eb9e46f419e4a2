/*
 * Keeps one UnitTextureData per card id in the current world and creates it on first request.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Caches the large pictures of cards.</summary>
public sealed class UnitTextureManager
{
    private readonly Dictionary<int, UnitTextureData> unitTextureDatas = [];

    public static UnitTextureManager Instance => World.Current.State<UnitTextureManager>();

    /// <summary>Returns a new instance, which the caller must destroy.</summary>
    public UnitTextureData GetUnitTextureData(CardType cardType) => new(cardType);

    /// <summary>
    /// The manager owns the result. A caller that destroyed it would leave an instance without
    /// textures in the dictionary for the next request.
    /// </summary>
    public UnitTextureData GetUnitTextureDataCache(CardType cardType)
    {
        if (!unitTextureDatas.TryGetValue(cardType.Id, out var cached))
            unitTextureDatas[cardType.Id] = cached = new UnitTextureData(cardType);
        return cached;
    }

    public void CacheUnitTextureData(CardType cardType) => GetUnitTextureDataCache(cardType);

    /// <summary>
    /// Instances handed out earlier lose their textures here too.
    /// </summary>
    public void ClearTextureDictionarys()
    {
        foreach (var data in unitTextureDatas.Values)
            data.Destroy();
        unitTextureDatas.Clear();
    }
}
