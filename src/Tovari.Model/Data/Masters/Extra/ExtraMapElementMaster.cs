using Tovari;

namespace ExtraMaster;

/// <summary>
/// A set of map element masters that a field can use instead of the normal one. Missing records aren't taken from the normal set.
/// </summary>
public class ExtraMapElementMaster(MapElementMasterType mapElemMasterType)
{
    private readonly MasterTable<MapElementMaster> table = new($"{nameof(MapElementMaster)} of the set {mapElemMasterType}");

    /// <summary>The <see cref="MapElementMasterType"/> of this set.</summary>
    public int MapElementMasterId { get; private set; } = (int)mapElemMasterType;

    public Dictionary<int, MapElementMaster> Dictionary => table.Dictionary;

    public MapElementMaster Get(int id) => table.Get(id);

    public MapElementMaster? GetOrDefault(int id) => table.GetOrDefault(id);

    public bool Exists(int id) => table.Exists(id);

    /// <inheritdoc cref="MasterTable{T}.GetList"/>
    public List<MapElementMaster> GetList() => table.GetList();

    public void Add(int id, MapElementMaster mapElemMaster)
    {
        ThrowIfExists(Dictionary, id);
        table.Add(id, mapElemMaster);
    }

    public void Save(ObjectStream stream)
    {
        stream.WriteArray(MasterRecordSerializer.Write(Dictionary.Values, MapElementMasterId));
        stream.Flush(true);
    }

    public void Load(ObjectStream stream) => Read(stream)();

    public void DebugPrint()
    {
    }

    public override string ToString() => $"{nameof(ExtraMapElementMaster)} {(MapElementMasterType)MapElementMasterId}";

    /// <summary>
    /// Reads the masters. They only replace the current ones when the returned action is called, so an error while reading changes nothing.
    /// </summary>
    internal Action Read(ObjectStream stream)
    {
        try
        {
            var header = new int[1];
            var records = new Dictionary<int, MapElementMaster>();
            MasterRecordSerializer.Read<MapElementMaster>(stream.ReadArray(), (id, record) =>
            {
                ThrowIfExists(records, id);
                records.Add(id, record);
            }, header);
            return () =>
            {
                MapElementMasterId = header[0];
                table.Replace(records);
            };
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"Error loading master for {this}! {error.Message}", error);
        }
    }

    private static void ThrowIfExists(Dictionary<int, MapElementMaster> records, int id)
    {
        if (records.ContainsKey(id))
            throw new ArgumentException("Is already exist MasterId: " + id);
    }
}
