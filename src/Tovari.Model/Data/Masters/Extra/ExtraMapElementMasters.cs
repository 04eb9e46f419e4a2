using Tovari;

namespace ExtraMaster;

/// <summary>The sets of map element masters that fields can use instead of the normal one.</summary>
public class ExtraMapElementMasters
{
    private readonly Dictionary<MapElementMasterType, ExtraMapElementMaster> extraMasters = [];
    private readonly Lock lockObject = new();
    private bool isInitialized;
    private bool isLoaded;

    public static ExtraMapElementMasters Instance { get; } = new();

    /// <summary>Becomes false together with <see cref="Masters.IsLoaded"/>, because an update of the content can change all masters.</summary>
    public bool IsLoaded
    {
        get
        {
            lock (lockObject)
                return isLoaded;
        }
    }

    public Dictionary<MapElementMasterType, ExtraMapElementMaster> ExtraMasters => extraMasters;

    public void Initialize()
    {
        lock (lockObject)
        {
            if (isInitialized)
                return;
            AddMaster(MapElementMasterType.Hard);
            isInitialized = true;
        }
    }

    /// <summary>Adds an empty set.</summary>
    public void AddMaster(MapElementMasterType mapElementMasterType)
    {
        if (!extraMasters.TryAdd(mapElementMasterType, new ExtraMapElementMaster(mapElementMasterType)))
            throw new ArgumentException("Is already exist MapElementMasterType: " + mapElementMasterType);
    }

    /// <summary>Returns the set of a type, not of an event.</summary>
    public ExtraMapElementMaster GetByEventId(MapElementMasterType mapElementMasterType) =>
        extraMasters.GetValueOrDefault(mapElementMasterType) ?? throw new KeyNotFoundException($"There is no set of map element masters for {mapElementMasterType}");

    /// <summary>Does nothing if the sets are already loaded.</summary>
    /// <exception cref="InvalidDataException">The file is damaged. The sets haven't changed.</exception>
    public void LoadAll(Stream stream)
    {
        lock (lockObject)
        {
            if (isLoaded)
                return;
            Masters.Load(stream, extraMasters.Values.Select<ExtraMapElementMaster, Func<ObjectStream, Action>>(set => set.Read));
            isLoaded = true;
        }
    }

    public void SaveAll(Stream stream)
    {
        var file = new ObjectStream(stream, false);
        foreach (var set in extraMasters.Values)
            set.Save(file);
    }

    internal void RequireReload()
    {
        lock (lockObject)
            isLoaded = false;
    }
}
