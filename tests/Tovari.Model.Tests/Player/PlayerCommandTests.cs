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
        var command = RuntimeHelpers.GetUninitializedObject(type);
        var words = Array.FindAll(type.GetProperties(), word => word is { CanRead: true, SetMethod.IsPublic: true });
        foreach (var word in words)
            word.SetValue(command, CreateSample(word.PropertyType));

        var arrived = SerializeUtils.GetObject<PlayerCommand>(SerializeUtils.GetByteArray(command));
        Assert.IsType(type, arrived);
        Assert.All(words, word => Assert.Equal(word.GetValue(command), word.GetValue(arrived)));
    }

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
