using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Tovari;

public static partial class SerializeUtils
{
    // Deeper text only serves to exhaust the stack.
    private const int MaxDepth = 128;

    internal static readonly JsonConverter tableSerializer = new TableSerializer();
    internal static readonly JsonConverter flatSerializer = new FlatSerializer();
    internal static readonly JsonConverter enumConverter = new StringEnumConverter();
    internal static readonly JsonConverter exceptionSerializer = new ExceptionSerializer();

    internal static readonly VokDeserializationBinder binder = new();

    private static readonly ForceJSONSerializePrivatesResolver serializeResolver = new();
    private static readonly JsonSerializerSettings serializeSettings = CreateSettings(NullValueHandling.Include);

    // Others write null for a text or a list that there is not. Here it is an empty one, and nobody looks for null.
    private static readonly JsonSerializerSettings deserializeSettings = CreateSettings(NullValueHandling.Ignore);

    public static JsonSerializerSettings GetSerializeSettings() => serializeSettings;

    /// <summary>What a look at a type from outside shows. Serialization goes by its own rules.</summary>
    public static List<MemberInfo> GetFieldsAndProperties(Type type) => [.. type.GetFields(), .. type.GetProperties()];

    public static List<MemberInfo> GetFieldsAndProperties<T>() => GetFieldsAndProperties(typeof(T));

    /// <summary>Who writes and reads values of this type as a whole; null for those that go member by member.</summary>
    internal static JsonConverter? FindConverter(Type type)
    {
        if (tableSerializer.CanConvert(type))
            return tableSerializer;
        if (flatSerializer.CanConvert(type))
            return flatSerializer;
        if (enumConverter.CanConvert(type))
            return enumConverter;
        return exceptionSerializer.CanConvert(type) ? exceptionSerializer : null;
    }

    private static JsonSerializerSettings CreateSettings(NullValueHandling nulls) => new()
    {
        NullValueHandling = nulls,
        ContractResolver = serializeResolver,
        SerializationBinder = binder,
        TypeNameHandling = TypeNameHandling.Objects,
        // Left out is what would never end, not what merely equals the object that holds it.
        ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
        EqualityComparer = ReferenceEqualityComparer.Instance,
        // A list that a constructor has filled must not be added to.
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        // A post may read like a date, and stays as it was written.
        DateParseHandling = DateParseHandling.None,
        MaxDepth = MaxDepth,
    };
}
