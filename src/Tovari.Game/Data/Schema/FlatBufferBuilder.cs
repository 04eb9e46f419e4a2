using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Tovari;

/// <summary>
/// Writes a record from its end to its start: first what is referred to, then what refers to it. The bytes are those of
/// the FlatBuffers library, whose own builder is slower: it puts down every number byte by byte.
/// </summary>
public sealed partial class FlatBufferBuilder(int initialSize)
{
    private const int IdentifierLength = 4;

    private byte[] bytes = new byte[Math.Max(1, initialSize)];
    private int space = Math.Max(1, initialSize);
    private int minAlign = 1;
    private int vectorLength;

    /// <summary>How much has been written. Offsets count from the record's end, which doesn't move.</summary>
    public int Offset => bytes.Length - space;

    /// <summary>The buffer, with its position at the start of the record.</summary>
    public ByteBuffer DataBuffer => new(bytes, space);

    /// <summary>A copy that holds nothing but the record.</summary>
    public byte[] SizedByteArray() => bytes.AsSpan(space).ToArray();

    public StringOffset CreateString(string? text)
    {
        if (text == null)
            return new StringOffset(0);
        var length = Encoding.UTF8.GetByteCount(text);
        Put((byte)0);
        StartVector(1, length, 1);
        Encoding.UTF8.GetBytes(text, Take(length));
        return new StringOffset(EndVector().Value);
    }

    public void StartVector(int elementSize, int count, int alignment)
    {
        RequireNoOpenTable();
        vectorLength = count;
        Prep(sizeof(int), elementSize * count);
        Prep(alignment, elementSize * count);
    }

    /// <summary>Adds the elements of a vector at once.</summary>
    public void Add<T>(ReadOnlySpan<T> elements) where T : unmanaged
    {
        var data = MemoryMarshal.AsBytes(elements);
        data.CopyTo(Take(data.Length));
    }

    /// <summary>Adds one element, or refers to what ends at this offset; 0 leaves an empty place.</summary>
    public void AddOffset(int offset)
    {
        Prep(sizeof(int), 0);
        Put(offset == 0 ? 0 : Offset - offset + sizeof(int));
    }

    public VectorOffset EndVector()
    {
        Put(vectorLength);
        return new VectorOffset(Offset);
    }

    public void Finish(int rootTable)
    {
        Prep(minAlign, sizeof(int));
        AddOffset(rootTable);
    }

    public void Finish(int rootTable, string fileIdentifier)
    {
        Prep(minAlign, sizeof(int) + IdentifierLength);
        Encoding.ASCII.GetBytes(fileIdentifier, Take(IdentifierLength));
        Finish(rootTable);
    }

    /// <summary>Makes room, so that what comes next is aligned after so many more bytes.</summary>
    private void Prep(int size, int additionalBytes)
    {
        minAlign = Math.Max(minAlign, size);
        var padding = -(Offset + additionalBytes) & (size - 1);
        if (space < padding + size + additionalBytes)
            Grow(padding + size + additionalBytes);
        // A table that found its list of fields elsewhere leaves its own list behind.
        Take(padding).Clear();
    }

    private void Put<T>(T value) where T : unmanaged => Unsafe.WriteUnaligned(ref MemoryMarshal.GetReference(Take(Unsafe.SizeOf<T>())), value);

    private Span<byte> Take(int length)
    {
        if (space < length)
            Grow(length);
        space -= length;
        return bytes.AsSpan(space, length);
    }

    private void Grow(int needed)
    {
        var grown = new byte[Math.Max(bytes.Length * 2, Offset + needed)];
        bytes.AsSpan(space).CopyTo(grown.AsSpan(grown.Length - Offset));
        space += grown.Length - bytes.Length;
        bytes = grown;
    }
}
