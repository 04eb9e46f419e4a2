/*
 * Turns exceptions into small JSON objects and back, so that errors can pass between processes.
 * WriteJson stores a marker, the kind, the message and, for VokCommonException, the logout flag;
 * ReadJson picks the class by the kind. Both methods must agree on the short property names. Stack
 * traces and inner exceptions don't come back as objects.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>
/// Serializes exceptions as JSON. Only <see cref="VokCommonException"/> and <see cref="VokServiceException"/> keep their class. All others become
/// plain exceptions, whose message also contains the original class and the stack trace.
/// </summary>
public class ExceptionSerializer : JsonConverter
{
    /// <summary>
    /// The names are written as text, so renaming a member changes the format.
    /// </summary>
    public enum ExceptionType
    {
        VokCommon = 1,
        VokService = 2,
        Generic = 3,
    }

    private enum SerializationTypes
    {
        Ex,
    }

    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(Exception));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var error = (Exception)value!;
        // Subclasses match too, and come back as the class named here.
        var type = error switch
        {
            VokCommonException => ExceptionType.VokCommon,
            VokServiceException => ExceptionType.VokService,
            _ => ExceptionType.Generic,
        };
        writer.WriteStartObject();
        writer.WritePropertyName("$x");
        writer.WriteValue(nameof(SerializationTypes.Ex));
        writer.WritePropertyName("t");
        writer.WriteValue(type.ToString());
        writer.WritePropertyName("m");
        writer.WriteValue(type == ExceptionType.Generic ? error.ToString() : error.Message);
        if (error is VokCommonException common)
        {
            writer.WritePropertyName("l");
            writer.WriteValue(common.IsLogout);
        }
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        if (reader.TokenType == JsonToken.StartArray)
            return serializer.Deserialize<List<Exception>>(reader);

        var json = JObject.Load(reader);
        // Unknown text makes Enum.Parse throw, but it accepts any number: "2" gives VokService,
        // while "7" gets through to the last case below.
        var type = Enum.Parse<ExceptionType>((string?)Get(json, "t", "type") ?? "", ignoreCase: true);
        var message = (string?)Get(json, "m", "message") ?? "";
        // The logout flag is required for VokCommon only, just as WriteJson writes it.
        return type switch
        {
            ExceptionType.VokCommon => new VokCommonException(message, (bool)Get(json, "l", "isLogout")),
            ExceptionType.VokService => new VokServiceException(message),
            ExceptionType.Generic => new Exception(message),
            _ => throw new Exception("Unknown exception type " + type),
        };
    }

    /// <summary>
    /// Throws only if the property is absent; an explicit JSON null is returned as a token.
    /// </summary>
    private static JToken Get(JObject json, string key, string name) => json[key] ?? throw new Exception($"Missing {name} property?");
}
