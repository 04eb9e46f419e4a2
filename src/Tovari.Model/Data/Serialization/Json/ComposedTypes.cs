using System.Reflection;

namespace Tovari;

/// <summary>Finds the types made of others, such as lists of pairs, that stand in the fields and answers of given ones.</summary>
internal sealed class ComposedTypes
{
    private readonly HashSet<string> keys = [];
    private readonly HashSet<Type> seen = [];

    public ComposedTypes(IEnumerable<Type> types)
    {
        foreach (var type in types)
            Visit(type);
    }

    public bool Contains(string key) => keys.Contains(key);

    /// <summary>Tells what would be made of the parts, without making it: a made type keeps its memory for good.</summary>
    /// <param name="arguments">None for an array.</param>
    public static string GetKey(Type type, Type[] arguments) =>
        string.Join(' ', [type.TypeHandle.Value, .. arguments.Select(static argument => argument.TypeHandle.Value)]);

    private void Visit(Type type)
    {
        if (type.IsGenericParameter || !seen.Add(type))
            return;
        if (type.GetElementType() is { } element)
        {
            keys.Add(GetKey(element, []));
            Visit(element);
            return;
        }
        if (type.IsConstructedGenericType && !type.ContainsGenericParameters)
            keys.Add(GetKey(type.GetGenericTypeDefinition(), type.GetGenericArguments()));
        // The answer of a command is an argument of its base.
        Array.ForEach(type.GetGenericArguments(), Visit);
        if (type.BaseType != null)
            Visit(type.BaseType);
        if (type.Namespace?.StartsWith(nameof(System)) != true)
            Array.ForEach(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), field => Visit(field.FieldType));
    }
}
