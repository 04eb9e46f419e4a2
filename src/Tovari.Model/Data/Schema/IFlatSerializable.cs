namespace Tovari;

/// <summary>An object of the game that is stored as a table of type T.</summary>
public interface IFlatSerializable<T> where T : Table
{
    /// <summary>
    /// Writes the object and all that it holds. With <paramref name="finalize"/> the table becomes the root of the
    /// buffer; a table without identifier can't, and ends in a <see cref="NoIdentifierException"/>.
    /// </summary>
    Offset<T> Serialize(FlatBufferBuilder fbb, bool finalize);

    /// <summary>Takes over the state of the record. Doing so twice leaves the same state.</summary>
    void Deserialize(T data);
}

/// <summary>An object that can travel as a record of its own.</summary>
public interface IBaseFlatSerializable
{
    PartialByteArray SerializeRoot();
}
