using Newtonsoft.Json;

namespace Tovari;

/// <summary>Writes bytes as plain text. By itself the JSON library wraps them in an object that names their type.</summary>
public class BytesConverter : JsonConverter<byte[]>
{
    /// <summary>Both forms are understood without help.</summary>
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, byte[]? value, JsonSerializer serializer) => writer.WriteValue(value);

    public override byte[] ReadJson(JsonReader reader, Type objectType, byte[]? existingValue, bool hasExistingValue, JsonSerializer serializer)
        => throw new NotSupportedException();
}
