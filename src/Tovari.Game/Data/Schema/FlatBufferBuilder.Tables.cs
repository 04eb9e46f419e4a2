/*
 * Writes tables into the buffer, which fills from its end towards its start. StartTable opens one,
 * the Add methods store its fields and note in the shared array where each landed, and EndTable
 * puts the start of the table and its field list in front of them. Only one table can be open at a
 * time, so whatever it refers to must be finished before StartTable.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>A table begins with where its list of fields lies. Tables of one shape share the list.</summary>
public sealed partial class FlatBufferBuilder
{
    private const int ListHeader = 2;

    /// <summary>
    /// Offsets of the lists written so far. They count from the buffer's end, so they stay valid
    /// when the buffer grows.
    /// </summary>
    private readonly List<int> fieldLists = [];
    private int[] fields = new int[16];
    /// <summary>
    /// -1 while no table is open; 0 is an open table without fields.
    /// </summary>
    private int fieldCount = -1;
    private int tableEnd;

    public void StartTable(int count)
    {
        RequireNoOpenTable();
        if (fields.Length < count)
            fields = new int[count];
        // 0 means not set, so what the last table left here must go.
        fields.AsSpan(0, count).Clear();
        fieldCount = count;
        tableEnd = Offset;
    }

    public void AddBool(int field, bool value, bool fallback) => AddScalar(field, value, fallback);

    public void AddSbyte(int field, sbyte value, sbyte fallback) => AddScalar(field, value, fallback);

    public void AddByte(int field, byte value, byte fallback) => AddScalar(field, value, fallback);

    public void AddShort(int field, short value, short fallback) => AddScalar(field, value, fallback);

    public void AddUshort(int field, ushort value, ushort fallback) => AddScalar(field, value, fallback);

    public void AddInt(int field, int value, int fallback) => AddScalar(field, value, fallback);

    public void AddUint(int field, uint value, uint fallback) => AddScalar(field, value, fallback);

    public void AddLong(int field, long value, long fallback) => AddScalar(field, value, fallback);

    public void AddUlong(int field, ulong value, ulong fallback) => AddScalar(field, value, fallback);

    public void AddOffset(int field, int value, int fallback)
    {
        if (value == fallback)
            return;
        AddOffset(value);
        // Taken after writing, so it marks the first byte of the field.
        fields[field] = Offset;
    }

    public int EndTable()
    {
        if (fieldCount < 0)
            throw new InvalidOperationException("No table is open");
        Prep(sizeof(int), 0);
        Put(0);
        var table = Offset;
        var list = WriteFieldList(table);
        fieldCount = -1;
        // Replaces the 0 put down above, now that the list's place is known. The number is
        // negative when an earlier list is shared, since that one lies behind the table.
        Unsafe.WriteUnaligned(ref bytes[bytes.Length - table], list - table);
        return table;
    }

    /// <summary>Fails when the finished table lacks the field.</summary>
    public void Required(int table, int slot)
    {
        // A slot is a byte position in the list: field 0 has slot 4, field 1 slot 6.
        var start = bytes.Length - table;
        var list = start - MemoryMarshal.Read<int>(bytes.AsSpan(start));
        // The list ends with the last field that is set.
        if (slot >= MemoryMarshal.Read<ushort>(bytes.AsSpan(list)) || MemoryMarshal.Read<ushort>(bytes.AsSpan(list + slot)) == 0)
            throw new InvalidOperationException($"The field {slot} must be set");
    }

    /// <summary>What isn't given reads as its default, so it need not be stored.</summary>
    private void AddScalar<T>(int field, T value, T fallback) where T : unmanaged, IEquatable<T>
    {
        if (value.Equals(fallback))
            return;
        Prep(Unsafe.SizeOf<T>(), 0);
        Put(value);
        fields[field] = Offset;
    }

    /// <summary>Returns the offset of a list with the places of all fields up to the last one that is set.</summary>
    private int WriteFieldList(int table)
    {
        var count = fieldCount;
        while (count > 0 && fields[count - 1] == 0)
            count--;

        // A table begun at offset 0 with one int in field 0 has that field at 4 and its own start
        // at 8. Its list is 6, 8, 4: the list's bytes, the table's bytes, and the field's distance
        // from the table's start.
        var list = MemoryMarshal.Cast<byte, ushort>(Take((count + ListHeader) * sizeof(ushort)));
        list[0] = (ushort)(list.Length * sizeof(ushort));
        list[1] = (ushort)(table - tableEnd);
        for (var i = 0; i < count; i++)
            list[i + ListHeader] = (ushort)(fields[i] == 0 ? 0 : table - fields[i]);

        foreach (var known in fieldLists)
        {
            // A list begins with its own length, so equal bytes mean the whole list is equal and
            // not just its beginning.
            if (!bytes.AsSpan(bytes.Length - known).StartsWith(MemoryMarshal.AsBytes(list)))
                continue;
            // Gives back the room of the list just written, so the next bytes go directly before
            // the table.
            space = bytes.Length - table;
            return known;
        }
        fieldLists.Add(Offset);
        return Offset;
    }

    private void RequireNoOpenTable()
    {
        if (fieldCount >= 0)
            throw new InvalidOperationException("Write texts, vectors and inner tables before the table that refers to them");
    }
}
