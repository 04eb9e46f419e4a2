using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Tovari;

public static partial class SerializeUtils
{
    // How deeply objects and lists may be nested in JSON that is read. The limit prevents a stack overflow.
    private const int MaxDepth = 128;

    internal static readonly JsonConverter tableSerializer = new TableSerializer();
    internal static readonly JsonConverter flatSerializer = new FlatSerializer();
    internal static readonly JsonConverter enumConverter = new StringEnumConverter();
    internal static readonly JsonConverter exceptionSerializer = new ExceptionSerializer();

    internal static readonly VokDeserializationBinder binder = new();

    private static readonly ForceJSONSerializePrivatesResolver serializeResolver = new();
    private static readonly JsonSerializerSettings serializeSettings = CreateSettings(NullValueHandling.Include);

    // Ignores null, so that texts and lists keep the value that the constructor has given them.
    private static readonly JsonSerializerSettings deserializeSettings = CreateSettings(NullValueHandling.Ignore);

    public static JsonSerializerSettings GetSerializeSettings() => serializeSettings;

    /// <summary>
    /// Returns the public fields and properties of a type. The serialized members are different: fields, including private ones.
    /// </summary>
    public static List<MemberInfo> GetFieldsAndProperties(Type type) => [.. type.GetFields(), .. type.GetProperties()];

    public static List<MemberInfo> GetFieldsAndProperties<T>() => GetFieldsAndProperties(typeof(T));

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

    private static JsonSerializerSettings CreateSettings(NullValueHandling nullHandling) => new()
    {
        NullValueHandling = nullHandling,
        ContractResolver = serializeResolver,
        SerializationBinder = binder,
        TypeNameHandling = TypeNameHandling.Objects,
        // Leaves out circular references. Compares by reference, so that an object isn't left out because it equals the object that contains it.
        ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
        EqualityComparer = ReferenceEqualityComparer.Instance,
        // Replaces a list that a constructor has filled, instead of adding to it.
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        // Prevents texts that look like dates, such as a player's post, from being converted.
        DateParseHandling = DateParseHandling.None,
        MaxDepth = MaxDepth,
    };
}
