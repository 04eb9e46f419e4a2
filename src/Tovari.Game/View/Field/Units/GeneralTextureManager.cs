using Tovari.Engine;

namespace Tovari;

public enum GeneralTextureType
{
    Main,
    Thumbnail,
    Square,
}

/// <summary>All pictures of a general.</summary>
public class GeneralTextureDataSet(GeneralType type)
{
    private readonly Dictionary<GeneralTextureType, GeneralTextureData> dataMap = [];

    public GeneralTextureData MainTextureData => Get(GeneralTextureType.Main);

    public GeneralTextureData ThumbnailTextureData => Get(GeneralTextureType.Thumbnail);

    public GeneralTextureData SquareTextureData => Get(GeneralTextureType.Square);

    public void Destroy()
    {
        foreach (var data in dataMap.Values)
            data.Destroy();
        dataMap.Clear();
    }

    private GeneralTextureData Get(GeneralTextureType textureType)
        => dataMap.TryGetValue(textureType, out var cached) ? cached : dataMap[textureType] = new GeneralTextureData(textureType, type);
}

/// <summary>Caches the pictures of generals.</summary>
public class GeneralTextureManager
{
    private readonly Dictionary<int, GeneralTextureDataSet> generalTextureDataSets = [];

    public static GeneralTextureManager Instance => World.Current.State<GeneralTextureManager>();

    /// <summary>Returns a new set, which the caller must destroy.</summary>
    public GeneralTextureDataSet GetTextureDataSet(GeneralType type) => new(type);

    public GeneralTextureDataSet GetTextureDataSetCache(GeneralType type)
        => generalTextureDataSets.TryGetValue(type.Id, out var cached) ? cached : generalTextureDataSets[type.Id] = new GeneralTextureDataSet(type);

    /// <summary>Loads the large picture of a general in advance. Otherwise it would be loaded when it is first shown.</summary>
    public void CacheTextureDataSet(GeneralType type) => _ = GetTextureDataSetCache(type).MainTextureData;

    public void ClearTextureDictionarys()
    {
        foreach (var set in generalTextureDataSets.Values)
            set.Destroy();
        generalTextureDataSets.Clear();
    }
}
