using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Carries master records inside JSON, as an object whose only property "x" holds the record in Base64.</summary>
public class TableSerializer : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(Table));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        writer.WritePropertyName("x");
        writer.WriteValue(Convert.ToBase64String(((Table)value!).GetRecord()));
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        if (reader.TokenType == JsonToken.StartArray)
            return serializer.Deserialize<List<Table>>(reader);

        var text = JObject.Load(reader).Property("x") ?? throw new JsonSerializationException("Missing data property?");
        return TableIndex.Instantiate(new ByteBuffer(Convert.FromBase64String((string?)text.Value ?? "")), null);
    }
}
