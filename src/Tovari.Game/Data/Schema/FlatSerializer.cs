/*
 * Writes an object by serializing it to a record and reads it back through FlatBuffersIndex. The
 * record's own identifier picks the class, so the type that the caller asks for plays no part in
 * reading.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Carries records inside JSON, as an object whose only property "x" holds the record in Base64.</summary>
public class FlatSerializer : JsonConverter
{
    public override bool CanConvert(Type objectType) => typeof(IBaseFlatSerializable).IsAssignableFrom(objectType);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var record = ((IBaseFlatSerializable)value!).SerializeRoot();
        writer.WriteStartObject();
        writer.WritePropertyName("x");
        writer.WriteValue(Convert.ToBase64String(record.AsSpan()));
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        // A list arrives here as a whole; its elements are then deserialized one by one as the
        // interface, which CanConvert also accepts.
        if (reader.TokenType == JsonToken.StartArray)
            return serializer.Deserialize<List<IBaseFlatSerializable>>(reader);

        var text = JObject.Load(reader).Property("x") ?? throw new JsonSerializationException("Missing data property?");
        var record = Convert.FromBase64String((string?)text.Value ?? "");
        // Null comes back for an empty text and also for an identifier that the index doesn't
        // know.
        return record.Length == 0 ? null : FlatBuffersIndex.Instantiate(new ByteBuffer(record), null);
    }
}
