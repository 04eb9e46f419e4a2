using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>
/// The members of a type that templates may set: public fields, public properties with a public setter, and members with a
/// <see cref="TemplateFieldAttribute"/>. Not the members of <see cref="Component"/> itself. Names are found regardless of case.
/// </summary>
internal sealed class MemberTable
{
    private const BindingFlags DeclaredMemberFlags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, MemberTable> Cache = new();

    private readonly Dictionary<string, MemberInfo> membersByName = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, MemberInfo> membersByExactName = new(StringComparer.Ordinal);

    private MemberTable(Type type)
    {
        // The most derived members first: they hide those of their base classes.
        for (var at = type; at != null && at != typeof(object) && at != typeof(Component) && at != typeof(EngineObject); at = at.BaseType)
        {
            foreach (var member in at.GetMembers(DeclaredMemberFlags))
            {
                if (!CanSet(member) || !membersByExactName.TryAdd(member.Name, member))
                    continue;
                // If the names of a field and a property differ only in case, the case-insensitive lookup finds the property.
                if (!membersByName.TryAdd(member.Name, member) && member is PropertyInfo && membersByName[member.Name] is FieldInfo)
                    membersByName[member.Name] = member;
                if (StoresValue(at, member))
                    CopiedMembers.Add(member);
                if (IsRequired(member))
                    RequiredMembers.Add(member);
            }
        }
    }

    /// <summary>The members that store values or have a <see cref="TemplateFieldAttribute"/>, for copying objects of the scene.</summary>
    public List<MemberInfo> CopiedMembers { get; } = [];

    /// <summary>
    /// Fields with a <see cref="TemplateFieldAttribute"/> that a template must set, because their type is an engine object and isn't nullable.
    /// </summary>
    public List<MemberInfo> RequiredMembers { get; } = [];

    public IEnumerable<string> Names => membersByName.Values.Select(m => m.Name).Order(StringComparer.Ordinal);

    public static MemberTable GetFor(Type type) => Cache.GetOrAdd(type, static t => new MemberTable(t));

    public static Type GetValueType(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public MemberInfo? Find(string name) => membersByExactName.GetValueOrDefault(name) ?? membersByName.GetValueOrDefault(name);

    private static bool CanSet(MemberInfo member)
    {
        var marked = member.IsDefined(typeof(TemplateFieldAttribute));
        return member switch
        {
            FieldInfo field => (field.IsPublic || marked) && !field.IsInitOnly,
            PropertyInfo property => property.CanRead && property.CanWrite && property.GetIndexParameters().Length == 0
                && (marked || property.GetMethod!.IsPublic && property.SetMethod!.IsPublic),
            _ => false,
        };
    }

    private static bool IsRequired(MemberInfo member)
        => member is FieldInfo field && member.IsDefined(typeof(TemplateFieldAttribute)) && typeof(EngineObject).IsAssignableFrom(field.FieldType)
            && new NullabilityInfoContext().Create(field).WriteState == NullabilityState.NotNull;

    /// <summary>
    /// Returns whether a member stores a value or has a <see cref="TemplateFieldAttribute"/>. Other properties aren't copied, because their setters
    /// may need members that are set later.
    /// </summary>
    private static bool StoresValue(Type owner, MemberInfo member)
    {
        if (member is FieldInfo || member.IsDefined(typeof(TemplateFieldAttribute)))
            return true;
        var type = GetValueType(member);
        // The field of an automatic property, or a field with the property's name in camel case.
        string[] names = [$"<{member.Name}>k__BackingField", char.ToLowerInvariant(member.Name[0]) + member.Name[1..]];
        return names.Any(n => owner.GetField(n, DeclaredMemberFlags)?.FieldType == type);
    }
}
