using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>Writes and reads the elements of vectors in records.</summary>
public static class FlatArray
{
    /// <summary>Writes the objects and returns their offsets, from which the caller creates the vector.</summary>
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
            objects[i].Deserialize(getElement(i) ?? throw RecordVerifier.CreateError($"element {i} of a list of {typeof(TData).Name}", "is missing"));
        }

        return objects;
    }

    /// <summary>Converts the bytes of a vector to numbers. Returns an empty array for a missing vector.</summary>
    public static T[] ToNumbers<T>(ArraySegment<byte>? bytes) where T : unmanaged =>
        MemoryMarshal.Cast<byte, T>(bytes.GetValueOrDefault().AsSpan()).ToArray();
}
