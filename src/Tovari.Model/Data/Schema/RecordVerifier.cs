using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Walks a whole record before anything reads it, and ends with an <see cref="InvalidDataException"/> at the first
/// offset or length that leaves the buffer. Generated code tells it which fields a table has.
/// </summary>
internal sealed class RecordVerifier
{
    // Resources hold resources; nothing honest nests deeper than a few levels.
    private const int MaxDepth = 64;

    // Tables may share texts, but a small record must not unfold into a huge one through shared tables.
    private const int MaxSharing = 8;
    private const int AlwaysAllowed = 64 * 1024;

    private readonly ArraySegment<byte> record;
    private long unfoldedBytesLeft;
    private int depth;

    private RecordVerifier(ArraySegment<byte> record)
    {
        this.record = record;
        unfoldedBytesLeft = Math.Max(AlwaysAllowed, (long)record.Count * MaxSharing);
    }

    /// <summary>Checks the record at the buffer's position and returns where its root table begins in the buffer.</summary>
    public static int VerifyRoot(ByteBuffer buffer, Table root)
    {
        var start = buffer.Position;
        var verifier = new RecordVerifier(buffer.ToArraySegment(start, buffer.Length - start));
        // Positions count from the start of the record here, and of the buffer everywhere else.
        var position = verifier.Follow("root", 0);
        root.VerifyAt(verifier, position);
        return start + position;
    }

    /// <summary>
    /// Checks that the table at this position lies in the record and its fields, of these sizes, in the table. What the
    /// fields refer to is then checked one by one.
    /// </summary>
    public TableVerifier Enter(string name, int position, ReadOnlySpan<byte> fieldSizes)
    {
        if (++depth > MaxDepth)
            throw Damaged(name, "is nested too deeply");

        var offsets = position - (long)ReadInt(name, position);
        Require(name, offsets, 4);
        var header = record.AsSpan((int)offsets, 4);
        var offsetsLength = BinaryPrimitives.ReadUInt16LittleEndian(header);
        var length = BinaryPrimitives.ReadUInt16LittleEndian(header[2..]);
        if (offsetsLength < 4 || offsetsLength % 2 != 0 || length < 4)
            throw Damaged(name, "has no valid list of fields");
        Require(name, offsets, offsetsLength);
        Count(name, position, length);

        ReadOnlySpan<byte> fieldOffsets = record.AsSpan((int)offsets, offsetsLength);
        VerifyFields(name, length, MemoryMarshal.Cast<byte, ushort>(fieldOffsets[4..]), fieldSizes);
        return new TableVerifier(this, name, position, fieldOffsets);
    }

    public void Leave() => depth--;

    /// <summary>Checks a vector and returns where its first element lies.</summary>
    public int EnterVector(string place, int position, int elementSize, out int count)
    {
        var vector = Follow(place, position);
        count = ReadInt(place, vector);
        if (count < 0)
            throw Damaged(place, "has an impossible length");
        Count(place, vector + 4, (long)count * elementSize);
        return vector + 4;
    }

    /// <summary>Follows the offset at this position. Offsets lead forward only, so that no record can refer to itself.</summary>
    public int Follow(string place, int position)
    {
        var offset = ReadInt(place, position);
        if (offset <= 0 || offset > record.Count - position)
            throw Damaged(place, "points outside the record");
        return position + offset;
    }

    /// <summary>An element without table: some writers leave one for an object that has nothing to store.</summary>
    public bool IsEmptyPlace(int position) => BinaryPrimitives.ReadInt32LittleEndian(record.AsSpan(position)) == 0;

    public byte ReadByte(int position) => record[position];

    public static InvalidDataException Damaged(string place, string fault) => new($"Damaged record: {place} {fault}.");

    private static void VerifyFields(string name, int length, ReadOnlySpan<ushort> offsets, ReadOnlySpan<byte> sizes)
    {
        // Fields beyond the known ones were added by a newer writer and are never read.
        var known = Math.Min(offsets.Length, sizes.Length);
        for (var i = 0; i < known; i++)
        {
            int offset = offsets[i];
            if (offset != 0 && (offset < 4 || offset + sizes[i] > length))
                throw Damaged($"field {i} of {name}", "lies outside its table");
        }
    }

    private int ReadInt(string place, int position)
    {
        Require(place, position, 4);
        return BinaryPrimitives.ReadInt32LittleEndian(record.AsSpan(position));
    }

    private void Count(string place, long position, long length)
    {
        Require(place, position, length);
        unfoldedBytesLeft -= length;
        if (unfoldedBytesLeft < 0)
            throw Damaged(place, "is repeated too often");
    }

    private void Require(string place, long position, long length)
    {
        if (position < 0 || position + length > record.Count)
            throw Damaged(place, "lies outside the record");
    }
}
