using Tovari;

namespace ExtraMaster;

/// <summary>A complete set of map element masters beside the normal one.</summary>
public class ExtraMapElementMaster(MapElementMasterType mapElemMasterType)
{
    private Dictionary<int, MapElementMaster> dictionary = [];
    private List<MapElementMaster>? listCache;

    public int MapElementMasterId { get; private set; } = (int)mapElemMasterType;

    public Dictionary<int, MapElementMaster> Dictionary => dictionary;

    public MapElementMaster Get(int id) =>
        GetOrDefault(id) ?? throw new KeyNotFoundException($"There is no {nameof(MapElementMaster)} {id} in {this}");

    public MapElementMaster? GetOrDefault(int id) => dictionary.GetValueOrDefault(id);

    public bool Exists(int id) => dictionary.ContainsKey(id);

    /// <summary>In the order of the file. The list belongs to the set: don't change it.</summary>
    public List<MapElementMaster> GetList() => listCache ??= [.. dictionary.Values];

    public void Add(int id, MapElementMaster mapElemMaster)
    {
        if (!dictionary.TryAdd(id, mapElemMaster))
            throw new ArgumentException("Is already exist MasterId: " + id);
        listCache = null;
    }

    public void Save(ObjectStream stream)
    {
        stream.WriteArray(MasterRecords.Write(dictionary.Values, MapElementMasterId));
        stream.Flush(true);
    }

    public void Load(ObjectStream stream) => Read(stream)();

    /// <summary>A set has nothing to print.</summary>
    public void DebugPrint()
    {
    }

    public override string ToString() => $"{nameof(ExtraMapElementMaster)} {(MapElementMasterType)MapElementMasterId}";

    /// <summary>Reads the message and returns what puts it in force, so that a damaged file changes nothing.</summary>
    internal Action Read(ObjectStream stream)
    {
        try
        {
            var head = new int[1];
            var records = new ExtraMapElementMaster((MapElementMasterType)MapElementMasterId);
            MasterRecords.Read<MapElementMaster>(stream.ReadArray(), records.Add, head);
            return () => (MapElementMasterId, dictionary, listCache) = (head[0], records.dictionary, null);
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"Error loading master for {this}! {error.Message}", error);
        }
    }
}
