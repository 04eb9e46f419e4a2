using System.Buffers.Binary;
using Google.FlatBuffers;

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

    /// <summary>Checks the frame of the table at this position; its fields are then checked one by one.</summary>
    public TableVerifier Enter(string tableName, int position)
    {
        if (++depth > MaxDepth)
            throw Damaged(tableName, "is nested too deeply");

        var offsets = position - (long)ReadInt(tableName, position);
        var offsetsLength = ReadUshort(tableName, offsets);
        var length = ReadUshort(tableName, offsets + 2);
        if (offsetsLength < 4 || offsetsLength % 2 != 0 || length < 4)
            throw Damaged(tableName, "has no valid list of fields");
        Require(tableName, offsets, offsetsLength);
        Count(tableName, position, length);
        return new TableVerifier(this, tableName, position, length, (int)offsets, offsetsLength);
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

    public ushort ReadUshort(string place, long position)
    {
        Require(place, position, 2);
        return BinaryPrimitives.ReadUInt16LittleEndian(record.AsSpan((int)position));
    }

    public byte ReadByte(int position) => record[position];

    public static InvalidDataException Damaged(string place, string fault) => new($"Damaged record: {place} {fault}.");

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
