using Google.FlatBuffers;

namespace Tovari;

/// <summary>Makes a table with the fields that a test needs, as if it had been read from a file.</summary>
public static class SampleTable
{
    /// <param name="write">Writes the table, and before it the texts and lists that it holds.</param>
    public static T Create<T>(Func<FlatBufferBuilder, Offset<T>> write) where T : Table, new()
    {
        var builder = new FlatBufferBuilder(64);
        // Records that travel are known by it.
        var identifier = typeof(T).GetMethod("GetIdentifier")?.Invoke(null, null) as string ?? "NONE";
        builder.Finish(write(builder).Value, identifier);
        return Table.GetRootAsCardType<T>(new ByteBuffer(builder.SizedByteArray()));
    }
}
