using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>Arrays of objects that are stored as vectors of tables.</summary>
public static class FlatArray
{
    /// <summary>Writes the objects one after the other; their offsets then make the vector.</summary>
    public static Offset<T>[] Serialize<T>(FlatBufferBuilder fbb, IReadOnlyList<IFlatSerializable<T>> objects) where T : Table
    {
        var offsets = new Offset<T>[objects.Count];
        for (var i = 0; i < offsets.Length; i++)
            offsets[i] = objects[i].Serialize(fbb, false);
        return offsets;
    }

    public static TObject[] Deserialize<TObject, TData>(int length, Func<int, TData?> getElement)
        where TObject : IFlatSerializable<TData>, new()
        where TData : Table
    {
        var objects = new TObject[length];
        for (var i = 0; i < length; i++)
        {
            objects[i] = new TObject();
            objects[i].Deserialize(getElement(i) ?? throw RecordVerifier.Damaged($"element {i} of the {typeof(TData).Name}", "is missing"));
        }

        return objects;
    }

    /// <summary>The numbers of a vector, by its raw bytes; none when it is absent.</summary>
    public static T[] ReadNumbers<T>(ArraySegment<byte>? bytes) where T : unmanaged =>
        MemoryMarshal.Cast<byte, T>(bytes.GetValueOrDefault().AsSpan()).ToArray();
}
