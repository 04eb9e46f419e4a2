namespace Tovari;

/// <summary>
/// Marks a class or structure, and all that derive from it, as one that travels as JSON. Only marked types, enumerations, services,
/// records and plain library types can be named by a message; writing an unmarked one ends in an error.
/// </summary>
/// <remarks>
/// <para>What the other side reads are the names of types and fields, so treat them as part of the protocol:</para>
/// <list type="bullet">
/// <item>All instance fields travel, private ones too, in the order of the source; keep them in one file of a partial
/// class. An automatic property X is the field "&lt;X". Delegates and fields marked <c>[JsonIgnore]</c> or
/// <c>[NonSerialized]</c> stay at home; <c>[JsonProperty("s")]</c> gives a field another key. Only marks on fields count:
/// <c>[field: JsonIgnore]</c> for a property.</item>
/// <item>Don't capture parameters of a primary constructor: they would become fields of their own.</item>
/// <item>A class and its bases must not have two fields of one name.</item>
/// <item>Objects are made by the constructor without arguments, of any access, or by the only one there is, which then
/// gets null and 0 and must bear it. What a message leaves out or has as null keeps the value that the constructor gave.</item>
/// <item>A value in a field of type object comes back as it looks: every integer as long, lists and untagged objects as
/// JSON trees. <see cref="SerializeUtils.TryCleanup{T}"/> turns them into what the caller expects.</item>
/// <item>A class that implements <c>ISerializable</c> writes the values that it names itself.</item>
/// </list>
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class WireTypeAttribute : Attribute;
