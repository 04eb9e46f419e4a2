using Newtonsoft.Json;

namespace Tovari;

/// <summary>Writes a <see cref="FixedPoint"/> as its raw integer. Can also read a flat array of such integers as a list.</summary>
public class FixedPointSerializer : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType.IsAssignableFrom(typeof(FixedPoint));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        if (value is FixedPoint number)
            writer.WriteValue(number.GetRaw());
        else
            writer.WriteNull();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        // Null is read as 0 if the expected type isn't nullable.
        if (reader.TokenType == JsonToken.Null)
            return objectType == typeof(FixedPoint) ? FixedPoint.ZERO : null;
        return reader.TokenType == JsonToken.StartArray ? ReadList(reader) : ReadNumber(reader);
    }

    // Reads the elements without the serializer, so that nested arrays are refused instead of causing a recursion.
    private static List<FixedPoint> ReadList(JsonReader reader)
    {
        var numbers = new List<FixedPoint>();
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
        {
            if (reader.TokenType != JsonToken.Comment)
                numbers.Add(ReadNumber(reader));
        }
        return numbers;
    }

    private static FixedPoint ReadNumber(JsonReader reader) => reader.Value switch
    {
        long number => (FixedPoint)number,
        int number => (FixedPoint)number,
        var other => throw new JsonSerializationException(
            "Unexpected type when deserializing FixedPoint, " + (other?.GetType().Name ?? reader.TokenType.ToString())),
    };
}
