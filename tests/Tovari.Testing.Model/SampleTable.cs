using Google.FlatBuffers;

namespace Tovari;

/// <summary>Creates a table with the fields that a test needs, as if it had been read from a file.</summary>
public static class SampleTable
{
    /// <param name="write">Writes the table and returns its offset. Must write texts, lists and nested tables before the table itself.</param>
    public static T Create<T>(Func<FlatBufferBuilder, Offset<T>> write) where T : Table, new()
    {
        var builder = new FlatBufferBuilder(64);
        // The game determines the type of a serialized table by this identifier.
        var identifier = typeof(T).GetMethod("GetIdentifier")?.Invoke(null, null) as string ?? "NONE";
        builder.Finish(write(builder).Value, identifier);
        return Table.GetRootAsCardType<T>(new ByteBuffer(builder.SizedByteArray()));
    }
}
