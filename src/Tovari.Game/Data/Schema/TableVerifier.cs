/*
 * Finds each field through the table's field list and checks that it lies within the table.
 * RecordVerifier.Enter creates this after checking the table's frame; vectors and inner tables go
 * back to that same verifier, which keeps count of depth and size for the whole record.
 */
namespace Tovari;

/// <summary>Checks the fields of one table. An absent field is always sound, unless the schema requires it.</summary>
internal readonly struct TableVerifier(
    RecordVerifier record, string tableName, int position, int length, int offsets, int offsetsLength)
{
    public void Scalar(string field, int slot, int size) => Locate(field, slot, size);

    /// <summary>
    /// An absent union reads as 0; otherwise the byte tells the caller which type to check.
    /// </summary>
    public byte ReadByte(int slot)
    {
        var at = Locate("union", slot, 1);
        return at == 0 ? (byte)0 : record.ReadByte(at);
    }

    /// <summary>
    /// Checks only that the offset is there; what it points to needs a check of its own.
    /// </summary>
    public void Require(string field, int slot)
    {
        if (Locate(field, slot, 4) == 0)
            throw RecordVerifier.Damaged(Place(field), "is missing");
    }

    /// <summary>A vector of numbers, or a text.</summary>
    public void Vector(string field, int slot, int elementSize)
    {
        var at = Locate(field, slot, 4);
        if (at != 0)
            record.EnterVector(field, at, elementSize, out _);
    }

    public void Texts(string field, int slot)
    {
        var at = Locate(field, slot, 4);
        if (at == 0)
            return;
        var element = record.EnterVector(field, at, 4, out var count);
        // Each element is itself an offset to a text, which is a vector of single bytes.
        for (var i = 0; i < count; i++)
            record.EnterVector(field, element + (4 * i), 1, out _);
    }

    public void Table(string field, int slot, Action<RecordVerifier, int> verify)
    {
        var at = Locate(field, slot, 4);
        if (at != 0)
            verify(record, record.Follow(field, at));
    }

    public void Tables(string field, int slot, Action<RecordVerifier, int> verify)
    {
        var at = Locate(field, slot, 4);
        if (at == 0)
            return;
        var element = record.EnterVector(field, at, 4, out var count);
        // Elements that share one table have it walked again each time, which uses up the
        // verifier's allowance.
        for (var i = 0; i < count; i++)
            verify(record, record.Follow(field, element + (4 * i)));
    }

    /// <summary>
    /// Returns the field's position in the record, or 0 when it is absent; no real field can lie at
    /// 0.
    /// </summary>
    private int Locate(string field, int slot, int size)
    {
        // Lists stop at the last field set: with a list of 6 bytes, slot 4 is read and slot 6
        // counts as absent.
        if (slot + 2 > offsetsLength)
            return 0;
        int offset = record.ReadUshort(field, offsets + slot);
        if (offset == 0)
            return 0;
        // The first 4 bytes of a table lead to its list. In a table of 8 bytes an int fits at 4
        // but not at 6.
        if (offset < 4 || offset + size > length)
            throw RecordVerifier.Damaged(Place(field), "lies outside its table");
        return position + offset;
    }

    private string Place(string field) => $"{tableName}.{field}";
}
