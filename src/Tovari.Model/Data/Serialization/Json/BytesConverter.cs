using Newtonsoft.Json;

namespace Tovari;

/// <summary>Writes bytes as a plain string. By default, the JSON library writes an object that contains the string and a type name.</summary>
public class BytesConverter : JsonConverter<byte[]>
{
    /// <summary>The library can read both forms itself.</summary>
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, byte[]? value, JsonSerializer serializer) => writer.WriteValue(value);

    public override byte[] ReadJson(JsonReader reader, Type objectType, byte[]? existingValue, bool hasExistingValue, JsonSerializer serializer)
        => throw new NotSupportedException();
}
