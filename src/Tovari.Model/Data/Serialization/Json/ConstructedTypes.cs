using System.Reflection;

namespace Tovari;

/// <summary>Collects the array and generic types, such as lists of pairs, in the fields and command responses of the given types.</summary>
internal sealed class ConstructedTypes
{
    private readonly HashSet<string> keys = [];
    private readonly HashSet<Type> seenTypes = [];

    public ConstructedTypes(IEnumerable<Type> types)
    {
        foreach (var type in types)
            Visit(type);
    }

    public bool Contains(string key) => keys.Contains(key);

    /// <summary>Returns a key for the type that consists of these parts, without creating the type: its memory would never be freed.</summary>
    /// <param name="arguments">Type arguments; empty for an array.</param>
    public static string GetKey(Type type, Type[] arguments) =>
        string.Join(' ', [type.TypeHandle.Value, .. arguments.Select(static argument => argument.TypeHandle.Value)]);

    private void Visit(Type type)
    {
        if (type.IsGenericParameter || !seenTypes.Add(type))
            return;
        if (type.GetElementType() is { } element)
        {
            keys.Add(GetKey(element, []));
            Visit(element);
            return;
        }
        if (type.IsConstructedGenericType && !type.ContainsGenericParameters)
            keys.Add(GetKey(type.GetGenericTypeDefinition(), type.GetGenericArguments()));
        // The response type of a command is a type argument of its base class.
        Array.ForEach(type.GetGenericArguments(), Visit);
        if (type.BaseType != null)
            Visit(type.BaseType);
        if (type.Namespace?.StartsWith(nameof(System)) != true)
            Array.ForEach(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), field => Visit(field.FieldType));
    }
}
