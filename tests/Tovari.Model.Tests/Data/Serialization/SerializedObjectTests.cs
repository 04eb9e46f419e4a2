/*
 * Tests the layers that turn values into bytes and back: length prefixes, object framing, LZF
 * compression, conversion to an expected type, and string and date helpers. Most tests make a
 * round trip or compare with fixed bytes, while the damaged inputs must end in particular
 * exceptions. ConvertTo and ReadDamaged adapt the calls so that one assertion can check both a
 * result and its value, or accept two kinds of error.
 */
using System.Text;

namespace Tovari;

public class SerializedObjectTests
{
    /// <summary>
    /// The values lie on both sides of each change in byte count. 300 is 2 * 128 + 44, hence 82 (2
    /// with the continuation bit) and 2C (44).
    /// </summary>
    [Theory]
    [InlineData(0, "00")]
    [InlineData(127, "7F")]
    [InlineData(128, "8100")]
    [InlineData(300, "822C")]
    [InlineData(16383, "FF7F")]
    [InlineData(16384, "818000")]
    [InlineData(2097151, "FFFF7F")]
    [InlineData(2097152, "81808000")]
    [InlineData(268435455, "FFFFFF7F")]
    [InlineData(268435456, "8180808000")]
    public void Lengths_are_encoded_in_seven_bits_per_byte_highest_first(int value, string hex)
    {
        var stream = new MemoryStream();
        SerializeUtils.WriteVarInt(stream, value);
        Assert.Equal(hex, Convert.ToHexString(stream.ToArray()));

        stream.Position = 0;
        Assert.Equal(value, SerializeUtils.ReadVarInt(stream));
    }

    [Fact]
    public void Null_is_serialized_as_JSON_null()
    {
        Assert.Equal([4, .. "null"u8], SerializeUtils.GetByteArray(null));
        Assert.Null(SerializeUtils.GetObjectInternal([4, .. "null"u8]));
    }

    /// <summary>
    /// The first two inputs end too early, the next two hold lengths beyond the range of int, and
    /// the fifth never finishes its length. The others have a complete length prefix but unusable
    /// content.
    /// </summary>
    [Theory]
    [InlineData("85")]
    [InlineData("0A01020304")]
    [InlineData("8F80808000")]
    [InlineData("FFFFFFFF7F")]
    [InlineData("808080808080808080")]
    [InlineData("0510000041")]
    [InlineData("051000000041")]
    [InlineData("0C1000000043525450FFFFFFFF")]
    [InlineData("067B227831223A")]
    public void Reading_a_damaged_object_throws(string hex)
        => Assert.ThrowsAny<IOException>(() => ReadDamaged(Convert.FromHexString(hex)));

    [Fact]
    public void A_record_with_an_unknown_identifier_is_read_as_null()
        => Assert.Null(SerializeUtils.GetObjectInternal([12, 8, 0, 0, 0, .. "ZZZZ"u8, 0, 0, 0, 0]));

    [Theory]
    [InlineData(50, false)]
    [InlineData(51, true)]
    [InlineData(5000, true)]
    public void Data_over_50_bytes_is_compressed_and_short_results_are_marked(int length, bool packed)
    {
        var data = new byte[length];
        Array.Fill(data, (byte)'a');

        var wire = SerializeUtils.Compress(data);

        Assert.Equal(packed, wire.Length < length);
        // Results of up to 50 bytes get the two-byte marker, 52 in total, because without it
        // Decompress could take them for data that was too short to compress.
        Assert.Equal(packed && wire.Length <= 52, wire.AsSpan().StartsWith("@Z"u8));
        Assert.Equal(data, SerializeUtils.Decompress(wire));
    }

    [Fact]
    public void Decompression_restores_any_compressed_data()
    {
        var random = new Random(1);
        for (var length = 0; length < 600; length++)
        {
            var data = new byte[length];
            random.NextBytes(data);
            // Random bytes, which can't be compressed, followed by equal ones, which can.
            data.AsSpan(random.Next(length + 1)).Fill(1);
            // Data that happens to begin with the marker must survive too. Length 0 is the only
            // length below 2 that gets here, and then nothing is copied.
            if (length % 3 == 0)
                "@Z"u8[..Math.Min(2, length)].CopyTo(data);
            Assert.Equal(data, SerializeUtils.Decompress(SerializeUtils.Compress(data)));
        }
    }

    [Fact]
    public void Data_compressed_by_other_programs_can_be_decompressed()
    {
        // After the literal "tovaria", E0FF00 repeats the last byte 7 + 255 + 2 = 264 times and
        // E01A00 repeats it 7 + 26 + 2 = 35 times. With the literal one, that makes 300 letters.
        var packed = Convert.FromHexString("06746F7661726961E0FF00E01A0000746131012C204007017269");
        Assert.Equal($"tovari{new string('a', 300)}tovari, tovari", Encoding.ASCII.GetString(Lzf.Decompress(packed, 1000)));
    }

    /// <summary>
    /// The inputs are empty, lack literal bytes, or stop before the length or offset of a back
    /// reference. The last one is complete but points two bytes back when only one has been
    /// produced.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("0541")]
    [InlineData("004120")]
    [InlineData("0041E0")]
    [InlineData("0041E005")]
    [InlineData("00412001")]
    public void Incomplete_compressed_data_is_refused(string hex)
        => Assert.Throws<InvalidDataException>(() => Lzf.Decompress(Convert.FromHexString(hex), 1000));

    [Fact]
    public void Decompression_bombs_are_refused_without_allocating_memory()
    {
        // Would decompress to 264 MB.
        byte[] bomb = [0, 1, .. Enumerable.Repeat<byte[]>([0xE0, 0xFF, 0], 1_000_000).SelectMany(r => r)];
        var before = GC.GetAllocatedBytesForCurrentThread();

        Assert.Throws<InvalidDataException>(() => SerializeUtils.Decompress(bomb));
        // The limit is far below the unpacked size, so the refusal has to come before an output
        // buffer of that size is allocated.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }

    [Fact]
    public void Deserialized_values_are_converted_to_the_expected_type()
    {
        Assert.Equal((true, 5), ConvertTo<int>(5L));
        Assert.Equal((true, 5L), ConvertTo<long>(5L));
        Assert.Equal((true, ResourceType.Milk), ConvertTo<ResourceType>("Milk"));
        // A number in place of an enum name gives false and the default value, whereas an unknown
        // name throws, as "milk" does below. Names are case-sensitive here.
        Assert.Equal((false, default(ResourceType)), ConvertTo<ResourceType>(10L));
        Assert.Equal((false, null), ConvertTo<string>(null));
        Assert.Throws<OverflowException>(() => ConvertTo<int>(1L << 40));
        Assert.Throws<ArgumentException>(() => ConvertTo<ResourceType>("milk"));
        Assert.Throws<InvalidCastException>(() => ConvertTo<DayOfWeek>(1L));
        // The same value makes TryCleanup throw an OverflowException, while SafeTryCleanup returns
        // the default.
        Assert.Equal(0, SerializeUtils.SafeTryCleanup<int>(1L << 40));
    }

    [Fact]
    public void Values_can_be_serialized_to_a_string_and_back()
    {
        var amounts = new Dictionary<string, long>();
        // Numbers this close to long.MaxValue differ by less than a double can represent, so a
        // detour through floating point would make them equal.
        for (var i = 0; i < 40; i++)
            amounts["key" + i] = long.MaxValue - i;

        var text = SerializeUtils.SerializeToString(amounts);

        Assert.Equal(amounts, SerializeUtils.DeserializeFromString<Dictionary<string, long>>(text));
    }

    [Fact]
    public void Serialized_dates_count_from_a_fixed_start_date()
    {
        var start = new DateTime(2016, 7, 29, 8, 31, 27, 70);
        Assert.Equal(start, SerializeUtils.StringToDateTime(0));
        // 9,000 ticks are 0.9 ms, so a fraction of a millisecond is dropped and not rounded up.
        Assert.Equal(0, SerializeUtils.DateTimeToString(start.AddTicks(9000)));
        Assert.Throws<OverflowException>(() => SerializeUtils.StringToDateTime(long.MaxValue));
    }

    /// <summary>
    /// Tuple elements are evaluated from left to right, so output is assigned before the second
    /// element reads it.
    /// </summary>
    private static (bool Done, T? Value) ConvertTo<T>(object? value) => (SerializeUtils.TryCleanup<T>(value, out var output), output);

    /// <summary>Converts an <see cref="InvalidDataException"/> to an <see cref="IOException"/>, so that the test accepts both.</summary>
    private static void ReadDamaged(byte[] bytes)
    {
        // EndOfStreamException already derives from IOException, but InvalidDataException doesn't.
        // Exceptions of other types pass through and fail the test.
        try
        {
            SerializeUtils.GetObjectInternal(bytes);
        }
        catch (InvalidDataException error)
        {
            throw new IOException(error.Message);
        }
    }
}
