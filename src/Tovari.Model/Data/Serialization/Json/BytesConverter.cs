using Newtonsoft.Json;

namespace Tovari;

/// <summary>Writes bytes as a plain string. Without this converter, the JSON library would write an object with the string and a type name.</summary>
public class BytesConverter : JsonConverter<byte[]>
{
    /// <summary>False, because the library itself can read both the plain string and the object with a type name.</summary>
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, byte[]? value, JsonSerializer serializer) => writer.WriteValue(value);

    public override byte[] ReadJson(JsonReader reader, Type objectType, byte[]? existingValue, bool hasExistingValue, JsonSerializer serializer)
        => throw new NotSupportedException();
}
