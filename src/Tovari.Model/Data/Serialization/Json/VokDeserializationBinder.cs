using System.Collections.Concurrent;
using System.Reflection;
using Newtonsoft.Json.Serialization;

namespace Tovari;

/// <summary>
/// The closed list of types that messages may name, and their names on the wire. The game's own types stand in the
/// module "Appcore" there, those of the namespace Tovari without a namespace.
/// </summary>
public class VokDeserializationBinder : ISerializationBinder
{
    private const string OwnModule = "Appcore";

    // The run-time library moves its types between modules; on the wire they stay where every peer knows them.
    private const string LibraryModule = "mscorlib";

    // Each type made of others takes memory for good, and a hostile peer could think up new ones for ever. When he has used
    // up these, only those are still accepted that the program's own messages hold.
    private const int MaxConstructedTypes = 512;

    // The same holds for names. The longest honest one has some 200 letters.
    private const int MaxKeptName = 500;

    private static readonly Type[] LibraryTypes =
    [
        typeof(object), typeof(string), typeof(bool), typeof(byte), typeof(sbyte), typeof(short), typeof(ushort), typeof(int),
        typeof(uint), typeof(long), typeof(ulong), typeof(float), typeof(double), typeof(decimal), typeof(DateTime), typeof(TimeSpan),
        typeof(Nullable<>), typeof(KeyValuePair<,>), typeof(List<>), typeof(LinkedList<>), typeof(HashSet<>), typeof(Queue<>),
        typeof(Dictionary<,>), typeof(SortedDictionary<,>), typeof(IList<>), typeof(IEnumerable<>), typeof(IDictionary<,>),
    ];

    private static readonly Type[] FoundationTypes =
    [
        typeof(ActionWrapper), typeof(ActionWrapper<>), typeof(ActionWrapper<,>), typeof(ActionWrapper<,,>),
        typeof(AvertibleActionWrapper<>), typeof(Pair<,>), typeof(Pair3<,,>), typeof(FixedPoint),
        typeof(VectorFixedPoint2), typeof(VectorFixedPoint3), typeof(VectorInt2), typeof(ClassRatingList<>),
    ];

    private readonly ConcurrentDictionary<string, Type> types = new();
    private readonly ConcurrentDictionary<string, Type> constructedTypes = new();
    private readonly ConcurrentDictionary<string, Type> constructedNames = new();
    private readonly ConcurrentDictionary<Type, string> names = new();

    /// <summary>Null until somebody has used up the room for others, and after each new type.</summary>
    private volatile ComposedTypes? ownComposedTypes;

    public VokDeserializationBinder()
    {
        Array.ForEach(LibraryTypes, Add);
        Array.ForEach(FoundationTypes, Add);
        Add(typeof(VokDeserializationBinder).Assembly);
    }

    /// <summary>Lets the marked types of a program travel.</summary>
    public void Add(Assembly assembly) => Array.ForEach(Array.FindAll(assembly.GetTypes(), IsWireType), Add);

    /// <summary>Lets messages name a type that can't carry a <see cref="WireTypeAttribute"/>.</summary>
    public void Add(Type type)
    {
        var name = GetPlainName(type);
        types[name] = type;
        names[type] = name;
        ownComposedTypes = null;
    }

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        assemblyName = GetModule(serializedType);
        typeName = GetName(serializedType);
    }

    public Type BindToType(string? assemblyName, string typeName)
    {
        // The module isn't asked: no two types of the list share a name.
        if (types.TryGetValue(typeName, out var type) && !type.IsGenericTypeDefinition)
            return type;
        if (constructedNames.TryGetValue(typeName, out type))
            return type;
        type = new WireTypeParser(typeName, types, Construct).Read();
        // One type has endless names. Those that find no room here are only read anew each time.
        if (typeName.Length <= MaxKeptName && constructedNames.Count < MaxConstructedTypes)
            constructedNames[typeName] = type;
        return type;
    }

    private Type Construct(Type type, Type[] arguments)
    {
        var key = ComposedTypes.GetKey(type, arguments);
        if (constructedTypes.TryGetValue(key, out var known))
            return known;
        if (constructedTypes.Count >= MaxConstructedTypes && !(ownComposedTypes ??= new ComposedTypes(types.Values)).Contains(key))
            throw new UnknownWireTypeException(type.Name);
        return constructedTypes[key] = arguments.Length == 0 ? type.MakeArrayType() : type.MakeGenericType(arguments);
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
        var arguments = type.GetGenericArguments().Select(a => $"[{GetName(a)}, {GetModule(a)}]");
        return $"{GetName(type.GetGenericTypeDefinition())}[{string.Join(",", arguments)}]";
    }

    private static string GetPlainName(Type type) =>
        type.Namespace == nameof(Tovari) ? type.FullName![(nameof(Tovari).Length + 1)..] : type.FullName!;

    private static string GetModule(Type type) => (type.Namespace ?? "").StartsWith(nameof(System)) ? LibraryModule : OwnModule;
}

/// <summary>A type that isn't on the list of those that may travel; see <see cref="WireTypeAttribute"/>.</summary>
public class UnknownWireTypeException(string typeName)
    : Exception("Not a wire type: " + (typeName.Length <= MaxNameLength ? typeName : typeName[..MaxNameLength]))
{
    private const int MaxNameLength = 200;
}
