/*
 * Checks how fixed-point numbers are written to JSON and read back: as their raw integers, where
 * 256 stands for 1. ReadJson is called directly where the error or the type of the result matters.
 */
using Newtonsoft.Json;

namespace Tovari;

public class FixedPointSerializerTests
{
    private class Record
    {
        /// <summary>
        /// The initial value isn't zero, so the test with a JSON null can tell a number that was
        /// set to zero from one that was left alone.
        /// </summary>
        public FixedPoint speed = FixedPoint.ONE;
        public FixedPoint? range = FixedPoint.ONE;
        public List<FixedPoint> rates = [];
        public VectorFixedPoint2 position;
    }

    [Fact]
    public void Fixed_point_numbers_are_serialized_as_raw_integers()
    {
        var record = new Record
        {
            speed = (FixedPoint)384,
            range = null,
            rates = [FixedPoint.MINUS_ONE],
            position = new VectorFixedPoint2(1, 2),
        };

        var text = JsonConvert.SerializeObject(record);
        Assert.Equal("""{"speed":384,"range":null,"rates":[-256],"position":{"x":256,"y":512}}""", text);

        var read = JsonConvert.DeserializeObject<Record>(text)!;
        Assert.Equal(record.speed, read.speed);
        Assert.Null(read.range);
        Assert.Equal(record.rates, read.rates);
        Assert.Equal(record.position, read.position);
    }

    /// <summary>
    /// The outer array of [[1]] is accepted as a list; the inner one is refused.
    /// </summary>
    [Theory]
    [InlineData("\"384\"", "String")]
    [InlineData("1.5", "Double")]
    [InlineData("[[1]]", "StartArray")]
    public void JSON_values_other_than_integers_are_refused(string json, string type)
    {
        using var reader = new JsonTextReader(new StringReader(json));
        // ReadJson expects the reader to stand on the value, and a new reader stands before it.
        reader.Read();
        var error = Assert.Throws<JsonSerializationException>(() =>
            new FixedPointSerializer().ReadJson(reader, typeof(FixedPoint), null, JsonSerializer.CreateDefault()));
        Assert.Equal("Unexpected type when deserializing FixedPoint, " + type, error.Message);
    }

    [Fact]
    public void A_JSON_null_is_read_as_zero_for_a_non_nullable_number() =>
        Assert.Equal(FixedPoint.ZERO, JsonConvert.DeserializeObject<Record>("""{"speed":null}""")!.speed);

    [Fact]
    public void A_flat_array_is_read_as_a_list()
    {
        using var reader = new JsonTextReader(new StringReader("[1, 4294967295]"));
        reader.Read();
        var list = new FixedPointSerializer().ReadJson(reader, typeof(object), null, JsonSerializer.CreateDefault());
        // 4294967295 has all 32 bits set, which is −1 as a raw int. The list comes from the array
        // token, as the requested type is just object.
        Assert.Equal([(FixedPoint)1, (FixedPoint)(-1)], Assert.IsType<List<FixedPoint>>(list));
    }
}
