/*
 * Compares the project's FlatBufferBuilder with the one of the Google library, byte by byte, and
 * checks that it rejects calls in a wrong order. For each seed, two equal random generators feed
 * the same chain of tables to both builders through the WriteTable overloads and the common
 * WriteFields. Both sides must draw random numbers in the same order, or the contents differ for
 * reasons unrelated to the builders.
 */
using Library = Google.FlatBuffers.FlatBufferBuilder;

namespace Tovari;

public class FlatBufferBuilderTests
{
    [Fact]
    public void Records_have_the_bytes_of_the_librarys_builder()
    {
        for (var seed = 0; seed < 300; seed++)
        {
            var (random, same) = (new Random(seed), new Random(seed));
            // An initial size of 1 byte forces the buffers to grow while records are written.
            var (ours, library) = (new FlatBufferBuilder(1), new Library(1));
            // Each table refers to the one before it. The first gets 0, which equals the default,
            // so its field is left out.
            int our = 0, theirs = 0;
            for (var left = random.Next(1, 30); left > 0; left--)
                our = WriteTable(ours, random, our);
            for (var left = same.Next(1, 30); left > 0; left--)
                theirs = WriteTable(library, same, theirs);
            ours.Finish(our, "TEST");
            library.Finish(theirs, "TEST");
            Assert.Equal(library.SizedByteArray(), ours.SizedByteArray());
        }
    }

    [Fact]
    public void Inner_parts_cant_be_written_inside_a_table()
    {
        var builder = new FlatBufferBuilder(1);
        builder.StartTable(1);
        Assert.Throws<InvalidOperationException>(() => builder.CreateString("name"));
        Assert.Throws<InvalidOperationException>(() => builder.StartTable(1));
        // The refused calls above leave the table open, so it can still be ended, but only once.
        builder.EndTable();
        Assert.Throws<InvalidOperationException>(() => builder.EndTable());
    }

    /// <summary>
    /// The exception must come whatever the fire damage is, because the missing part is the cause.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void A_table_cant_end_without_a_part_that_its_schema_requires(int fireDamage) =>
        Assert.Throws<InvalidOperationException>(() => BallistaMaster.CreateBallistaMaster(new FlatBufferBuilder(32), fireDamage: fireDamage));

    private static int WriteTable(FlatBufferBuilder builder, Random random, int inner)
    {
        // Zero to four characters of three UTF-8 bytes each vary the padding after the string.
        var text = builder.CreateString(new string('あ', random.Next(5)));
        builder.StartVector(2, 3, 2);
        builder.Add<short>([1, 2, (short)random.Next(100)]);
        return WriteFields(builder, random, [inner, text.Value, builder.EndVector().Value]);
    }

    private static int WriteTable(Library builder, Random random, int inner)
    {
        var text = builder.CreateString(new string('あ', random.Next(5)));
        builder.StartVector(2, 3, 2);
        // The library writes vectors back to front, so the values are added in reverse to read 1,
        // 2, random. The random number is still the second one drawn, as in the other overload.
        builder.AddShort((short)random.Next(100));
        builder.AddShort(2);
        builder.AddShort(1);
        return WriteFields(builder, random, [inner, text.Value, builder.EndVector().Value]);
    }

    /// <summary>The two builders have no common type.</summary>
    private static int WriteFields(dynamic builder, Random random, int[] offsets)
    {
        builder.StartTable(8);
        // Values of 0 or 1 often equal the default and are then omitted, so tables with different
        // sets of fields arise.
        builder.AddLong(0, (long)random.Next(2), 0L);
        builder.AddOffset(1, offsets[0], 0);
        builder.AddOffset(2, offsets[1], 0);
        builder.AddInt(3, random.Next(2), 0);
        builder.AddUshort(4, (ushort)random.Next(2), (ushort)1);
        builder.AddOffset(5, offsets[2], 0);
        builder.AddBool(6, random.Next(2) == 0, true);
        builder.AddByte(7, (byte)random.Next(2), (byte)0);
        return builder.EndTable();
    }
}
