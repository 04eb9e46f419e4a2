using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Checks a whole record before its fields are read. Throws an <see cref="InvalidDataException"/> at the first error, such as an offset that
/// points outside the record. Generated code determines which fields each table has.
/// </summary>
internal sealed class RecordVerifier
{
    // Valid records are only nested a few levels deep, for example resources that contain resources.
    private const int MaxDepth = 64;

    // Several fields may refer to the same text or table. The limits prevent a small record from expanding to a huge one that way.
    private const int MaxExpansionFactor = 8;
    private const int MinByteLimit = 64 * 1024;

    private readonly ArraySegment<byte> record;

    // How many bytes the tables, texts and vectors that aren't checked yet may have in total. Data count once for each reference to them.
    private long remainingBytes;
    private int depth;

    private RecordVerifier(ArraySegment<byte> record)
    {
        this.record = record;
        remainingBytes = Math.Max(MinByteLimit, (long)record.Count * MaxExpansionFactor);
    }

    /// <summary>Checks the record at the buffer's position and returns the position of its root table in the buffer.</summary>
    public static int VerifyRoot(ByteBuffer buffer, Table root)
    {
        var start = buffer.Position;
        var verifier = new RecordVerifier(buffer.ToArraySegment(start, buffer.Length - start));
        // The verifier counts positions from the start of the record, all other code from the start of the buffer.
        var position = verifier.Follow("root", 0);
        root.VerifyAt(verifier, position);
        return start + position;
    }

    /// <summary>
    /// Checks that a table lies within the record and its fields within the table. The caller uses the result to check what each field
    /// refers to.
    /// </summary>
    public TableVerifier Enter(string name, int position, ReadOnlySpan<byte> fieldSizes)
    {
        if (++depth > MaxDepth)
            throw CreateError(name, "is nested too deeply");

        var offsets = position - (long)ReadInt(name, position);
        RequireInside(name, offsets, 4);
        var header = record.AsSpan((int)offsets, 4);
        var offsetsLength = BinaryPrimitives.ReadUInt16LittleEndian(header);
        var length = BinaryPrimitives.ReadUInt16LittleEndian(header[2..]);
        if (offsetsLength < 4 || offsetsLength % 2 != 0 || length < 4)
            throw CreateError(name, "has no valid list of fields");
        RequireInside(name, offsets, offsetsLength);
        RequireInsideAndCount(name, position, length);

        ReadOnlySpan<byte> fieldOffsets = record.AsSpan((int)offsets, offsetsLength);
        VerifyFields(name, length, MemoryMarshal.Cast<byte, ushort>(fieldOffsets[4..]), fieldSizes);
        return new TableVerifier(this, name, position, fieldOffsets);
    }

    public void Leave() => depth--;

    /// <summary>Checks that a vector or text lies within the record, and returns the position of its first element.</summary>
    public int VerifyVector(string nameInErrors, int position, int elementSize, out int count)
    {
        var vector = Follow(nameInErrors, position);
        count = ReadInt(nameInErrors, vector);
        if (count < 0)
            throw CreateError(nameInErrors, "has an invalid length");
        RequireInsideAndCount(nameInErrors, vector + 4, (long)count * elementSize);
        return vector + 4;
    }

    /// <summary>Returns the position to which an offset refers. Offsets only point forward, so that no table can contain itself.</summary>
    public int Follow(string nameInErrors, int position)
    {
        var offset = ReadInt(nameInErrors, position);
        if (offset <= 0 || offset > record.Count - position)
            throw CreateError(nameInErrors, "doesn't point to a later position in the record");
        return position + offset;
    }

    /// <summary>Returns whether the vector element at this position is 0, which means that it refers to no table.</summary>
    public bool IsEmptyElement(int position) => BinaryPrimitives.ReadInt32LittleEndian(record.AsSpan(position)) == 0;

    public byte ReadByte(int position) => record[position];

    public static InvalidDataException CreateError(string location, string problem) => new($"Damaged record: {location} {problem}.");

    private static void VerifyFields(string name, int length, ReadOnlySpan<ushort> offsets, ReadOnlySpan<byte> sizes)
    {
        // Further fields were added by a newer version and are never read.
        var knownCount = Math.Min(offsets.Length, sizes.Length);
        for (var i = 0; i < knownCount; i++)
        {
            int offset = offsets[i];
            // 0 means that the field is missing. The first 4 bytes of a table refer to its list of fields.
            if (offset != 0 && (offset < 4 || offset + sizes[i] > length))
                throw CreateError($"field {i} of {name}", "lies outside its table");
        }
    }

    private int ReadInt(string nameInErrors, int position)
    {
        RequireInside(nameInErrors, position, 4);
        return BinaryPrimitives.ReadInt32LittleEndian(record.AsSpan(position));
    }

    private void RequireInsideAndCount(string nameInErrors, long position, long length)
    {
        RequireInside(nameInErrors, position, length);
        remainingBytes -= length;
        if (remainingBytes < 0)
            throw CreateError(nameInErrors, "makes the record too large, because several fields refer to the same data");
    }

    private void RequireInside(string nameInErrors, long position, long length)
    {
        if (position < 0 || position + length > record.Count)
            throw CreateError(nameInErrors, "lies outside the record");
    }
}
