using System.Reflection;
using System.Runtime.Serialization;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Tovari;

/// <summary>Defines the JSON format of each type by the rules in <see cref="WireTypeAttribute"/>.</summary>
public class ForceJSONSerializePrivatesResolver : DefaultContractResolver
{
    private const BindingFlags InstanceMembers = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    // The field of an automatic property X is named "<X>k__BackingField", and its key in JSON is "<X".
    private const string BackingFieldSuffix = ">k__BackingField";

    protected override JsonContract CreateContract(Type objectType)
    {
        var converter = SerializeUtils.FindConverter(objectType);
        if (converter == null)
            return HasCustomSerialization(objectType) ? CreateISerializableContract(objectType) : base.CreateContract(objectType);
        // Enumerations need the complete contract, because as keys of dictionaries they are written without the converter.
        var contract = converter == SerializeUtils.enumConverter ? base.CreateContract(objectType) : new JsonObjectContract(objectType);
        contract.Converter = converter;
        return contract;
    }

    protected override JsonPrimitiveContract CreatePrimitiveContract(Type objectType)
    {
        var contract = base.CreatePrimitiveContract(objectType);
        if (objectType == typeof(byte[]))
            contract.Converter = new BytesConverter();
        return contract;
    }

    protected override JsonObjectContract CreateObjectContract(Type objectType)
    {
        var contract = base.CreateObjectContract(objectType);
        contract.OverrideCreator = null;
        if (CreateConstructorDelegate(objectType) is { } creator)
        {
            contract.DefaultCreator = creator;
            contract.DefaultCreatorNonPublic = false;
        }
        return contract;
    }

    protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization memberSerialization)
    {
        var members = new List<JsonProperty>();
        for (var level = type; level != null; level = level.BaseType)
        {
            var fields = level.GetFields(InstanceMembers | BindingFlags.DeclaredOnly);
            members.AddRange(fields.OrderBy(f => f.MetadataToken).Where(f => !f.FieldType.IsAssignableTo(typeof(Delegate))).Select(CreateMember));
        }
        members.RemoveAll(m => m.Ignored);
        if (members.GroupBy(m => m.PropertyName).FirstOrDefault(g => g.Count() > 1) is { } duplicate)
            throw new JsonSerializationException($"{type} has two members with the key {duplicate.Key}");
        return members;
    }

    // The default provider compiles code for each field, which is slow for fields that are rarely used.
    protected override IValueProvider CreateMemberValueProvider(MemberInfo member) => new ReflectionValueProvider(member);

    // The attribute is required, because Dictionary and other classes of .NET also implement ISerializable.
    private static bool HasCustomSerialization(Type type) =>
        type.IsAssignableTo(typeof(ISerializable)) && type.IsDefined(typeof(WireTypeAttribute), inherit: true);

    private JsonProperty CreateMember(FieldInfo field)
    {
        var member = CreateProperty(field, MemberSerialization.Fields);
        member.PropertyName = field.GetCustomAttribute<JsonPropertyAttribute>()?.PropertyName ?? GetKey(field.Name);
        member.Readable = true;
        member.Writable = true;
        return member;
    }

    private static string GetKey(string fieldName) =>
        fieldName.EndsWith(BackingFieldSuffix) ? fieldName[..^BackingFieldSuffix.Length] : fieldName;

    /// <summary>
    /// Returns a function that calls the constructor without parameters or, if there is none, the only constructor; null to keep the default of the
    /// JSON library.
    /// </summary>
    private static Func<object>? CreateConstructorDelegate(Type type)
    {
        if (type.IsValueType || type.IsAbstract)
            return null;
        var constructors = type.GetConstructors(InstanceMembers);
        var constructor = Array.Find(constructors, c => c.GetParameters().Length == 0) ?? (constructors.Length == 1 ? constructors[0] : null);
        if (constructor == null)
            return null;
        // Reflection replaces null arguments with the default of the parameter's type, also for numbers.
        var arguments = new object?[constructor.GetParameters().Length];
        return () => constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }
}
