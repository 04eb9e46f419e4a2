using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// Checks what the fields of one table refer to, after the table itself has been checked. A missing field is valid unless the schema
/// requires it.
/// </summary>
internal readonly ref struct TableVerifier(RecordVerifier record, string name, int position, ReadOnlySpan<byte> fieldOffsets)
{
    // The list with the offsets of the table's fields (vtable). A slot is a position in this list, in bytes.
    private readonly ReadOnlySpan<byte> fieldOffsets = fieldOffsets;

    public byte ReadByte(int slot)
    {
        var fieldPosition = Locate(slot);
        return fieldPosition == 0 ? (byte)0 : record.ReadByte(fieldPosition);
    }

    public void Require(string field, int slot)
    {
        if (Locate(slot) == 0)
            throw RecordVerifier.CreateError($"{name}.{field}", "is missing");
    }

    /// <summary>Checks a vector of numbers or a text.</summary>
    public void Vector(string field, int slot, int elementSize)
    {
        var fieldPosition = Locate(slot);
        if (fieldPosition != 0)
            record.VerifyVector(field, fieldPosition, elementSize, out _);
    }

    public void Texts(string field, int slot)
    {
        var fieldPosition = Locate(slot);
        if (fieldPosition == 0)
            return;
        var element = record.VerifyVector(field, fieldPosition, 4, out var count);
        for (var i = 0; i < count; i++)
            record.VerifyVector(field, element + (4 * i), 1, out _);
    }

    public void Table(string field, int slot, Action<RecordVerifier, int> verify)
    {
        var fieldPosition = Locate(slot);
        if (fieldPosition != 0)
            verify(record, record.Follow(field, fieldPosition));
    }

    public void Tables(string field, int slot, Action<RecordVerifier, int> verify)
    {
        var fieldPosition = Locate(slot);
        if (fieldPosition == 0)
            return;
        var element = record.VerifyVector(field, fieldPosition, 4, out var count);
        for (var i = 0; i < count; i++)
        {
            if (!record.IsEmptyElement(element + (4 * i)))
                verify(record, record.Follow(field, element + (4 * i)));
        }
    }

    private int Locate(int slot)
    {
        if (slot >= fieldOffsets.Length)
            return 0;
        var offset = BinaryPrimitives.ReadUInt16LittleEndian(fieldOffsets[slot..]);
        return offset == 0 ? 0 : position + offset;
    }
}
