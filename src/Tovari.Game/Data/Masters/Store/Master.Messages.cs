namespace Tovari;

/// <summary>Each type is one message of the master file: records one after the other, or a JSON dictionary.</summary>
public static partial class Master<T>
{
    // A table's member of the union has its name; everything else travels as JSON.
    private static readonly MasterUnion union =
        typeof(T).IsSubclassOf(typeof(Table)) ? Enum.Parse<MasterUnion>(typeof(T).Name) : MasterUnion.NONE;

    public static MasterUnion GetUnion() => union;

    public static void LoadDictionary(ObjectStream stream) => ReadDictionary(stream)();

    public static void SaveDictionary(ObjectStream stream)
    {
        if (union == MasterUnion.NONE)
            stream.Write(dictionary);
        else
            stream.WriteArray(MasterRecords.Write(dictionary.Values.Cast<Table>()));
        stream.Flush(true);
    }

    /// <summary>Reads the message and returns what puts it in force, so that a damaged file changes nothing.</summary>
    internal static Action ReadDictionary(ObjectStream stream)
    {
        try
        {
            var records = union == MasterUnion.NONE ? ReadJson(stream) : MasterRecords.Read<T>(stream.ReadArray());
            return () => Replace(records);
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"Error loading master for {typeof(T).Name}! {error.Message}", error);
        }
    }

    private static Dictionary<int, T> ReadJson(ObjectStream stream)
    {
        var records = stream.Read<Dictionary<int, T>>() ?? throw new InvalidDataException("There are no records");
        foreach (var (id, record) in records)
        {
            if (record == null)
                throw new InvalidDataException($"The record {id} is empty");
        }
        return records;
    }
}
