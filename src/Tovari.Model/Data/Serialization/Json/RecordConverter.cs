/*
 * Carries binary records inside JSON text: the bytes 1 and 2 become {"x":"AQI="}. Subclasses
 * supply both directions, GetRecord for the bytes to write and Instantiate for the object to build
 * from them.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Converts records to and from JSON: an object whose only property "x" contains the record in Base64.</summary>
public abstract class RecordConverter<T> : JsonConverter where T : class
{
    private const string Key = "x";

    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(T));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        writer.WritePropertyName(Key);
        writer.WriteValue(Convert.ToBase64String(GetRecord((T)value!)));
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        // An array gives a List<T> regardless of objectType, so the caller must accept a list
        // here.
        if (reader.TokenType == JsonToken.StartArray)
            return serializer.Deserialize<List<T>>(reader);

        // A missing key throws, but a null value counts as empty text, so Instantiate gets a
        // buffer made from zero bytes.
        var text = JObject.Load(reader).Property(Key) ?? throw new JsonSerializationException("Missing data property?");
        return Instantiate(new ByteBuffer(Convert.FromBase64String((string?)text.Value ?? "")));
    }

    protected abstract ReadOnlySpan<byte> GetRecord(T value);

    protected abstract object? Instantiate(ByteBuffer record);
}
