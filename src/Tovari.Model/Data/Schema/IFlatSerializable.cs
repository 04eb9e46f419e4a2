namespace Tovari;

/// <summary>An object that is serialized as a table of type T.</summary>
public interface IFlatSerializable<T> where T : Table
{
    /// <summary>
    /// Writes the object as a table. If <paramref name="finalize"/> is set, the table becomes the root of the record. Tables
    /// without an identifier can't be the root and cause a <see cref="NoIdentifierException"/>.
    /// </summary>
    Offset<T> Serialize(FlatBufferBuilder fbb, bool finalize);

    /// <summary>Reads the state of the object from the table.</summary>
    void Deserialize(T data);
}

/// <summary>An object that is serialized as a binary record instead of plain JSON.</summary>
public interface IBaseFlatSerializable
{
    PartialByteArray SerializeRoot();
}
