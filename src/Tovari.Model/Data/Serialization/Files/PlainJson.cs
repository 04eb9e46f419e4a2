using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Tovari;

/// <summary>
/// The plain JSON format of small local and downloaded files. It contains only public fields, by their names. Unknown keys are ignored, and missing
/// fields keep the value of a new object. Objects of the server protocol have a different format (<see cref="SerializeUtils"/>).
/// </summary>
public static class PlainJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { RemoveProperties } },
    };

    /// <summary>Returns plain ASCII: other characters are escaped.</summary>
    public static string Write(object obj) => JsonSerializer.Serialize(obj, obj.GetType(), Options);

    public static T Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options) ?? throw new JsonException("The JSON contains null instead of an object");

    private static void RemoveProperties(JsonTypeInfo type)
    {
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            // The list also contains the public fields, which are kept.
            if (type.Properties[i].AttributeProvider is not FieldInfo)
                type.Properties.RemoveAt(i);
        }
    }
}
