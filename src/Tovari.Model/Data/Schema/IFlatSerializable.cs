namespace Tovari;

/// <summary>An object that is serialized as a table of type T.</summary>
public interface IFlatSerializable<T> where T : Table
{
    /// <summary>
    /// Writes the object with everything that it contains. If <paramref name="finalize"/> is set, the table becomes the root of the buffer.
    /// Tables without identifier can't be the root and throw a <see cref="NoIdentifierException"/>.
    /// </summary>
    Offset<T> Serialize(FlatBufferBuilder fbb, bool finalize);

    /// <summary>Replaces the state of the object with that of the record.</summary>
    void Deserialize(T data);
}

/// <summary>An object that is serialized as a binary record instead of plain JSON.</summary>
public interface IBaseFlatSerializable
{
    PartialByteArray SerializeRoot();
}
