using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tovari;

/// <summary>
/// A view of one table in the buffer of a record, not a copy. Missing fields return their default. The subclasses are generated from the schema
/// files.
/// </summary>
public abstract class Table
{
    private byte[] bytes = [];

    // Position in the buffer and length, in bytes, of the list with the offsets of the table's fields (vtable). A slot is a position in this list.
    private int fieldOffsetsPosition;
    private int fieldOffsetsLength;

    /// <summary>The buffer that contains the table; null until the view is opened.</summary>
    public ByteBuffer bb { get; private set; } = null!;

    /// <summary>Position of the table in the buffer.</summary>
    public int bb_pos { get; private set; }

    /// <summary>
    /// Opens a record of any table type at the buffer's position. The whole record is checked first, so that damaged or malicious data cause an
    /// <see cref="InvalidDataException"/> here instead of errors later in the game.
    /// </summary>
    public static T GetRootAsCardType<T>(ByteBuffer bb) where T : Table, new() => GetRootAsCardType(bb, new T());

    /// <inheritdoc cref="GetRootAsCardType{T}(ByteBuffer)"/>
    public static T GetRootAsCardType<T>(ByteBuffer bb, T obj) where T : Table
    {
        obj.MoveTo(RecordVerifier.VerifyRoot(bb, obj), bb);
        return obj;
    }

    /// <summary>Checks the table at this position, which must have the type of this view, and everything that it refers to.</summary>
    internal abstract void VerifyAt(RecordVerifier verifier, int position);

    // A record begins with the offset of its root table and its identifier, 4 bytes each.
    protected static bool HasIdentifier(ByteBuffer bb, string identifier) =>
        bb.Length - bb.Position >= 8 && bb.GetIdentifier() == identifier;

    protected void MoveTo(int position, ByteBuffer buffer) =>
        MoveTo(position, buffer, buffer.ToArraySegment(0, buffer.Length).Array!);

    private void MoveTo(int position, ByteBuffer buffer, byte[] bytesOfBuffer)
    {
        bb = buffer;
        bb_pos = position;
        bytes = bytesOfBuffer;
        fieldOffsetsPosition = position - ReadAt<int>(position);
        fieldOffsetsLength = ReadAt<ushort>(fieldOffsetsPosition);
        ForgetTexts();
    }

    /// <summary>Called when the view moves to another table. Subclasses clear their cached texts.</summary>
    protected virtual void ForgetTexts()
    {
    }

    protected T Read<T>(int slot, T fallback) where T : unmanaged
    {
        var position = Locate(slot);
        return position == 0 ? fallback : ReadAt<T>(position);
    }

    // Read as a byte, because any value except 0 means true, while a bool must not have other values than 0 and 1 in memory.
    protected bool ReadBool(int slot, bool fallback) => Read(slot, fallback ? (byte)1 : (byte)0) != 0;

    protected string? ReadText(int slot)
    {
        var position = Locate(slot);
        return position == 0 ? null : ReadTextAt(position);
    }

    /// <summary>Makes <paramref name="obj"/> a view of the table in a field and returns it; null if the field is missing.</summary>
    protected T? ReadTable<T>(int slot, T obj) where T : Table
    {
        var position = Locate(slot);
        return position == 0 ? null : Move(obj, position);
    }

    /// <summary>Returns the number of elements of a vector; 0 if it is missing.</summary>
    protected int ReadLength(int slot)
    {
        var position = Locate(slot);
        return position == 0 ? 0 : ReadAt<int>(Follow(position));
    }

    /// <summary>Returns the bytes of a text or of a vector of numbers, without copying them.</summary>
    protected ArraySegment<byte>? ReadBytes(int slot, int elementSize)
    {
        var position = Locate(slot);
        if (position == 0)
            return null;
        var vector = Follow(position);
        return new ArraySegment<byte>(bytes, vector + 4, ReadAt<int>(vector) * elementSize);
    }

    protected T ReadElement<T>(int slot, int index) where T : unmanaged
    {
        var position = LocateElement(slot, index, Unsafe.SizeOf<T>());
        return position == 0 ? default : ReadAt<T>(position);
    }

    protected string? ReadTextElement(int slot, int index)
    {
        var position = LocateElement(slot, index, 4);
        return position == 0 ? null : ReadTextAt(position);
    }

    /// <summary>Returns null if the vector is missing or the element refers to no table.</summary>
    protected T? ReadTableElement<T>(int slot, T obj, int index) where T : Table
    {
        var position = LocateElement(slot, index, 4);
        return position == 0 || ReadAt<int>(position) == 0 ? null : Move(obj, position);
    }

    /// <summary>Overwrites a number in the buffer. Returns false if the record doesn't contain the field.</summary>
    protected bool Overwrite<T>(int slot, T value) where T : unmanaged
    {
        var position = Locate(slot);
        if (position == 0)
            return false;
        MemoryMarshal.Write(bytes.AsSpan(position), value);
        return true;
    }

    protected static VectorOffset WriteVector<T>(FlatBufferBuilder builder, ReadOnlySpan<T> elements) where T : unmanaged
    {
        var size = Unsafe.SizeOf<T>();
        builder.StartVector(size, elements.Length, size);
        builder.Add(MemoryMarshal.AsBytes(elements).ToArray());
        return builder.EndVector();
    }

    /// <summary>Writes a vector of texts or tables, given by their offsets in the builder.</summary>
    protected static VectorOffset WriteOffsets<T>(FlatBufferBuilder builder, ReadOnlySpan<T> offsets) where T : struct
    {
        var elements = MemoryMarshal.Cast<T, int>(offsets);
        builder.StartVector(4, elements.Length, 4);
        for (var i = elements.Length - 1; i >= 0; i--)
            builder.AddOffset(elements[i]);
        return builder.EndVector();
    }

    /// <summary>
    /// Throws if a required field isn't set. Replaces the builder's own check, which reads past the list of fields if the last ones aren't set.
    /// </summary>
    protected static void Require(FlatBufferBuilder builder, int table, int slot)
    {
        var buffer = builder.DataBuffer;
        // The builder counts its offsets from the end of the buffer.
        var start = buffer.Length - table;
        var list = start - buffer.GetInt(start);
        if (slot >= buffer.GetUshort(list) || buffer.GetUshort(list + slot) == 0)
            throw new InvalidOperationException($"The required field with the slot {slot} isn't set");
    }

    /// <summary>Returns the position of a field; 0 if it is missing or newer than the record.</summary>
    private int Locate(int slot)
    {
        if (slot >= fieldOffsetsLength)
            return 0;
        int offset = ReadAt<ushort>(fieldOffsetsPosition + slot);
        return offset == 0 ? 0 : bb_pos + offset;
    }

    private int LocateElement(int slot, int index, int size)
    {
        var position = Locate(slot);
        if (position == 0)
            return 0;
        var vector = Follow(position);
        // The index may come from a parallel vector, which can be longer in an invalid record.
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, ReadAt<uint>(vector), nameof(index));
        return vector + 4 + (index * size);
    }

    private T Move<T>(T obj, int position) where T : Table
    {
        obj.MoveTo(Follow(position), bb, bytes);
        return obj;
    }

    private string ReadTextAt(int position)
    {
        var text = Follow(position);
        return Encoding.UTF8.GetString(bytes, text + 4, ReadAt<int>(text));
    }

    /// <summary>Returns the position to which the offset at <paramref name="position"/> refers. Offsets are relative to their own position.</summary>
    private int Follow(int position) => position + ReadAt<int>(position);

    // Records are little-endian, like every machine that the game runs on.
    private T ReadAt<T>(int position) where T : unmanaged => MemoryMarshal.Read<T>(bytes.AsSpan(position));
}
