namespace Tovari;

/// <summary>
/// Allows a class or structure, and all classes derived from it, to be serialized as JSON. Messages can only contain types with this attribute,
/// enumerations, exceptions, services, binary records and some basic types, such as int and List. Serializing any other type throws an exception.
/// </summary>
/// <remarks>
/// <para>The names of types and fields are part of the protocol. The rules:</para>
/// <list type="bullet">
/// <item>All instance fields are serialized, including private ones, in the order of the source code. So keep all fields of a partial
/// class in one file. An automatic property X is serialized as the field "&lt;X". Delegates and fields with <c>[JsonIgnore]</c> or
/// <c>[NonSerialized]</c> are left out; <c>[JsonProperty("s")]</c> gives a field another key. Attributes of properties have no effect:
/// use <c>[field: JsonIgnore]</c> instead.</item>
/// <item>Don't capture parameters of a primary constructor: they would become additional fields.</item>
/// <item>A class and its base classes must not have fields with the same key.</item>
/// <item>Objects are created by the constructor without parameters, which may be private. If there is none, the only constructor is called with null
/// and 0 and must not throw. Fields that are missing or null in a message keep the value from the constructor.</item>
/// <item>In a field of type object, integers are read as long, and lists and objects without a type name as JSON
/// trees. <see cref="SerializeUtils.TryCleanup{T}"/> converts them to the type that the caller expects.</item>
/// <item>A class that implements <c>ISerializable</c> defines the serialized values itself.</item>
/// </list>
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class WireTypeAttribute : Attribute;
