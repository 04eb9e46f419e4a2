/*
 * Writes a root table's own bytes and, on reading, lets the record's identifier choose the type.
 */
namespace Tovari;

/// <summary>Carries master records inside JSON.</summary>
public class TableSerializer : RecordConverter<Table>
{
    protected override ReadOnlySpan<byte> GetRecord(Table value) => value.GetRecord();

    protected override object? Instantiate(ByteBuffer record) => TableIndex.Instantiate(record, null);
}
