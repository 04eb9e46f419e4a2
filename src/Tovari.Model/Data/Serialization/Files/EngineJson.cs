using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Tovari;

/// <summary>
/// The plain JSON of small files: public fields by their names, nothing else. Unknown keys are skipped; what is missing
/// keeps the value that a new object has. Objects of the server protocol have a form of their own
/// (<see cref="SerializeUtils"/>).
/// </summary>
public static class EngineJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutProperties } },
    };

    /// <summary>Plain ASCII: other characters are escaped.</summary>
    public static string Write(object obj) => JsonSerializer.Serialize(obj, obj.GetType(), Options);

    public static T Read<T>(string text) => JsonSerializer.Deserialize<T>(text, Options) ?? throw new JsonException("There is no object");

    private static void LeaveOutProperties(JsonTypeInfo type)
    {
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            if (type.Properties[i].AttributeProvider is not FieldInfo)
                type.Properties.RemoveAt(i);
        }
    }
}
