/*
 * Sends every concrete, non-generic PlayerCommand type through serialization and back, and
 * compares the properties. Reflection finds the types, so a new command is covered without an
 * entry here.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

public class PlayerCommandTests
{
    public static TheoryData<Type> Commands => [.. typeof(PlayerCommand).Assembly.GetTypes()
        .Where(type => type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsAssignableTo(typeof(PlayerCommand)))];

    [Theory]
    [MemberData(nameof(Commands))]
    public void Commands_are_serialized_with_all_public_properties(Type type)
    {
        // Skips the constructors, so commands need no parameterless one. Whatever a constructor
        // would set stays at its default value.
        var command = RuntimeHelpers.GetUninitializedObject(type);
        var properties = Array.FindAll(type.GetProperties(), property => property is { CanRead: true, SetMethod.IsPublic: true });
        foreach (var property in properties)
            property.SetValue(command, CreateSample(property.PropertyType));

        var copy = SerializeUtils.GetObject<PlayerCommand>(SerializeUtils.GetByteArray(command));
        Assert.IsType(type, copy);
        Assert.All(properties, property => Assert.Equal(property.GetValue(command), property.GetValue(copy)));
    }

    /// <summary>
    /// Returns a value other than the default where it can, so that a property that gets lost is
    /// noticed. For types without a sample it returns null.
    /// </summary>
    private static object? CreateSample(Type type)
    {
        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().Last();
        if (type == typeof(int[]))
            return new[] { 3, -1 };
        if (type == typeof(List<int>))
            return new List<int> { 3, -1 };
        if (type == typeof(long[]))
            return new[] { 3L, -1 };
        if (type == typeof(List<long>))
            return new List<long> { 3, -1 };
        if (type == typeof(DateTime))
            return new DateTime(2026, 4, 1, 9, 30, 0, DateTimeKind.Utc);
        return type.IsPrimitive ? Convert.ChangeType(1, type) : type == typeof(string) ? "トト" : null;
    }
}
