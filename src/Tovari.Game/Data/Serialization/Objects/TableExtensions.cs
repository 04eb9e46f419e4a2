namespace Tovari;

internal static class TableExtensions
{
    /// <summary>The whole record that the table is the root of.</summary>
    public static ReadOnlySpan<byte> GetRecord(this Table table)
    {
        var buffer = table.bb;
        // The bytes of a record don't tell where an inner table begins: it would be read back as its root.
        if (table.bb_pos != buffer.Position + buffer.GetInt(buffer.Position))
            throw new ArgumentException($"This {table.GetType().Name} is a part of another record and can't travel alone");
        return buffer.ToArraySegment(buffer.Position, buffer.Length - buffer.Position);
    }
}
