using System.Collections.Concurrent;
using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Tovari;

/// <summary>
/// The list of types that messages may contain, and their names in messages. In these names, the game's own types belong to the assembly "Appcore",
/// and the namespace Tovari is left out.
/// </summary>
public class VokDeserializationBinder : ISerializationBinder
{
    private const string GameAssemblyNameInMessages = "Appcore";

    // In messages, the types of .NET always belong to this assembly. Their actual assembly depends on the version of .NET.
    private const string DotNetAssemblyNameInMessages = "mscorlib";

    // Array and generic types are never freed, and a malicious peer could request ever new ones. Once this number is reached, new ones are only
    // accepted if they occur in the program's own messages.
    private const int MaxConstructedTypes = 512;

    // Longer names aren't cached, so that a malicious peer can't fill the memory with them.
    private const int MaxCachedNameLength = 500;

    private static readonly Type[] DotNetTypes =
    [
        typeof(object), typeof(string), typeof(bool), typeof(byte), typeof(sbyte), typeof(short), typeof(ushort), typeof(int),
        typeof(uint), typeof(long), typeof(ulong), typeof(float), typeof(double), typeof(decimal), typeof(DateTime), typeof(TimeSpan),
        typeof(Nullable<>), typeof(KeyValuePair<,>), typeof(List<>), typeof(LinkedList<>), typeof(HashSet<>), typeof(Queue<>),
        typeof(Dictionary<,>), typeof(SortedDictionary<,>), typeof(IList<>), typeof(IEnumerable<>), typeof(IDictionary<,>),
    ];

    private static readonly Type[] GameTypesWithoutAttribute =
    [
        typeof(ActionWrapper), typeof(ActionWrapper<>), typeof(ActionWrapper<,>), typeof(ActionWrapper<,,>),
        typeof(AvertibleActionWrapper<>), typeof(Pair<,>), typeof(Pair3<,,>), typeof(FixedPoint),
        typeof(VectorFixedPoint2), typeof(VectorFixedPoint3), typeof(VectorInt2), typeof(ClassRatingList<>),
    ];

    private readonly ConcurrentDictionary<string, Type> types = new();

    // Caches of the array and generic types found in messages. A type can have several names, but only one key (see ConstructedTypes.GetKey).
    private readonly ConcurrentDictionary<string, Type> constructedTypesByKey = new();
    private readonly ConcurrentDictionary<string, Type> constructedTypesByName = new();
    private readonly ConcurrentDictionary<Type, string> names = new();

    /// <summary>The array and generic types in the program's own messages. Created when <see cref="MaxConstructedTypes"/> is exceeded.</summary>
    private volatile ConstructedTypes? messageTypes;

    public VokDeserializationBinder()
    {
        Array.ForEach(DotNetTypes, Add);
        Array.ForEach(GameTypesWithoutAttribute, Add);
        Add(typeof(VokDeserializationBinder).Assembly);
    }

    /// <summary>Allows messages to contain the types of an assembly that have a <see cref="WireTypeAttribute"/> or don't need one.</summary>
    public void Add(Assembly assembly) => Array.ForEach(Array.FindAll(assembly.GetTypes(), IsWireType), Add);

    /// <summary>Allows messages to contain this type, even if it has no <see cref="WireTypeAttribute"/>.</summary>
    public void Add(Type type)
    {
        var name = GetPlainName(type);
        types[name] = type;
        names[type] = name;
        messageTypes = null;
    }

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        assemblyName = GetAssemblyName(serializedType);
        typeName = GetName(serializedType);
    }

    public Type BindToType(string? assemblyName, string typeName)
    {
        // The assembly isn't compared, because no two types in the list have the same name.
        if (types.TryGetValue(typeName, out var type) && !type.IsGenericTypeDefinition)
            return type;
        if (constructedTypesByName.TryGetValue(typeName, out type))
            return type;
        type = new WireTypeParser(typeName, types, GetConstructedType).Read();
        // A type can have many names, because the assemblies in them are ignored. So the cache is limited, and other names are parsed each time.
        if (typeName.Length <= MaxCachedNameLength && constructedTypesByName.Count < MaxConstructedTypes)
            constructedTypesByName[typeName] = type;
        return type;
    }

    private Type GetConstructedType(Type type, Type[] arguments)
    {
        var key = ConstructedTypes.GetKey(type, arguments);
        if (constructedTypesByKey.TryGetValue(key, out var existing))
            return existing;
        if (constructedTypesByKey.Count >= MaxConstructedTypes && !(messageTypes ??= new ConstructedTypes(types.Values)).Contains(key))
            throw new UnknownWireTypeException(type.Name);
        return constructedTypesByKey[key] = arguments.Length == 0 ? type.MakeArrayType() : type.MakeGenericType(arguments);
    }

    private static bool IsWireType(Type type) =>
        type.IsEnum
        || type.IsDefined(typeof(WireTypeAttribute), inherit: true)
        || type.IsSubclassOf(typeof(Table))
        || (type.IsInterface && typeof(Service).IsAssignableFrom(type))
        || typeof(IBaseFlatSerializable).IsAssignableFrom(type);

    private string GetName(Type type) => names.GetOrAdd(type, MakeName);

    private string MakeName(Type type)
    {
        if (type.GetElementType() is { } element)
            return GetName(element) + "[]";
        if (!type.IsConstructedGenericType)
            throw new UnknownWireTypeException(type.FullName ?? type.Name);
        var arguments = type.GetGenericArguments().Select(a => $"[{GetName(a)}, {GetAssemblyName(a)}]");
        return $"{GetName(type.GetGenericTypeDefinition())}[{string.Join(",", arguments)}]";
    }

    private static string GetPlainName(Type type) =>
        type.Namespace == nameof(Tovari) ? type.FullName![(nameof(Tovari).Length + 1)..] : type.FullName!;

    private static string GetAssemblyName(Type type) => (type.Namespace ?? "").StartsWith(nameof(System)) ? DotNetAssemblyNameInMessages : GameAssemblyNameInMessages;
}

/// <summary>Thrown for a type that messages may not contain; see <see cref="WireTypeAttribute"/>.</summary>
public class UnknownWireTypeException(string typeName)
    : Exception("Messages can't contain this type: " + (typeName.Length <= MaxNameLength ? typeName : typeName[..MaxNameLength]))
{
    private const int MaxNameLength = 200;
}
