using Tovari.Engine;

namespace Tovari;

/// <summary>Stores in a file the last sort order for each <see cref="CardBoxType"/>.</summary>
public class CardBoxSortManager
{
    private static readonly string[] filenames = ["cbs.dat"];

    public CardBoxSortManager() => Data = Load() ?? new CardBoxSortData();

    public static CardBoxSortManager Instance => World.Current.State<CardBoxSortManager>();

    public CardBoxSortData Data { get; }

    /// <summary>Returns the stored order, or the default one if none is stored or a newer version of the game has stored an unknown one.</summary>
    public Pair<CardBoxSubview.SortType, SortOrderType> GetSortType(CardBoxType type)
        => Data.SortTypeDic.TryGetValue(type, out var order) && Enum.IsDefined(order.t1) ? order : new(CardBoxSubview.SortType.Default, SortOrderType.Descending);

    public void SetSortType(CardBoxType type, Pair<CardBoxSubview.SortType, SortOrderType> order)
    {
        Data.SortTypeDic[type] = order;
        Save();
    }

    public void Save() => FileUtils.SaveLatestFile(filenames, SerializeUtils.GetByteArray(Data));

    private static CardBoxSortData? Load()
    {
        if (FileUtils.LoadLatestFile(filenames) is not { } data)
            return null;
        try
        {
            return SerializeUtils.GetObject<CardBoxSortData>(data);
        }
        catch (Exception error)
        {
            LogService.LogError("CardBoxSortManager Deserialize Error !! Force Load Default ::" + error);
            return null;
        }
    }
}

[WireType]
public class CardBoxSortData
{
    public Dictionary<CardBoxType, Pair<CardBoxSubview.SortType, SortOrderType>> SortTypeDic { get; private set; } = [];
}
