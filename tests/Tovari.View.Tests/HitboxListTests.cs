/*
 * Writes Data with SerializeRoot and reads it back through FlatBuffersIndex, expecting the four
 * values in another order.
 */
namespace Tovari;

public class HitboxListTests
{
    [Fact]
    public void Covered_cells_are_stored_column_by_column()
    {
        var record = new HitboxList { Data = [85, 2, 1, 84] }.SerializeRoot();
        var read = (HitboxList)FlatBuffersIndex.Instantiate(new ByteBuffer(record.buff, record.startPos), null)!;
        Assert.Equal([84, 1, 85, 2], read.Data!);
    }
}
