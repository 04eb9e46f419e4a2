using System.Reflection;
using Google.FlatBuffers;

namespace Tovari.Tests;

/// <summary>
/// Builds a record of any table through its generated builder, with values other than the defaults. This reveals fields with a wrong position or
/// width.
/// </summary>
internal sealed class SampleRecords
{
    // Limits the nesting of tables, because resources can contain resources.
    private const int MaxDepth = 4;

    private readonly FlatBufferBuilder builder = new(1024);
    private int lastNumber;

    private delegate VectorOffset VectorWriter<T>(FlatBufferBuilder builder, ReadOnlySpan<T> elements);

    public static IEnumerable<Type> Tables => typeof(Table).Assembly.GetTypes().Where(type => type.BaseType == typeof(Table));

    public static byte[] Create(Type table)
    {
        var samples = new SampleRecords();
        var root = samples.Write(table, 0);
        samples.builder.Finish(root, table.GetMethod("GetIdentifier")?.Invoke(null, null) as string ?? "NONE");
        return samples.builder.SizedByteArray();
    }

    private int Write(Type table, int depth)
    {
        var create = table.GetMethod("Create" + table.Name)!;
        var arguments = new List<object?> { builder };
        foreach (var parameter in create.GetParameters().Skip(1))
            arguments.Add(IsUnionType(arguments[^1]) ? WriteUnionMember(arguments, depth) : CreateValue(table, parameter, depth));
        return GetOffsetValue(create.Invoke(null, [.. arguments])!);
    }

    /// <summary>Returns whether an argument specifies which table a union contains. The next parameter is then this table.</summary>
    private static bool IsUnionType(object? argument) =>
        argument is Enum type && Enum.GetName(type.GetType(), Enum.ToObject(type.GetType(), 0)) == "NONE"
        && FindTable(type.ToString()) != null;

    /// <param name="arguments">The arguments so far. The last one specifies which table the union contains.</param>
    private object WriteUnionMember(List<object?> arguments, int depth)
    {
        if (depth < MaxDepth)
            return Write(FindTable(arguments[^1]!.ToString()!)!, depth + 1);
        // Leaves the union empty: its type becomes NONE.
        arguments[^1] = Enum.ToObject(arguments[^1]!.GetType(), 0);
        return 0;
    }

    private static Type? FindTable(string name) => Tables.FirstOrDefault(table => table.Name == name);

    private object? CreateValue(Type table, ParameterInfo parameter, int depth)
    {
        var type = parameter.ParameterType;
        if (type == typeof(VectorOffset))
            return WriteVector(table, parameter, depth);
        return type.IsGenericType && depth >= MaxDepth ? null : CreateElement(type, parameter.DefaultValue, depth);
    }

    private object CreateElement(Type type, object? defaultValue, int depth)
    {
        if (type == typeof(StringOffset))
            return builder.CreateString($"文{++lastNumber}");
        // The only generic type is Offset<T>, the position of a nested table.
        if (type.IsGenericType)
            return Activator.CreateInstance(type, Write(type.GenericTypeArguments[0], depth + 1))!;
        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().Last(value => !value.Equals(defaultValue));
        if (type == typeof(bool))
            return !(defaultValue as bool? ?? false);
        // Numbers repeat only after 50 values, and differ from all defaults. Signed numbers of more than one byte are shifted left, so that they use
        // their upper bytes, but stay positive.
        var number = 200L + (++lastNumber % 50);
        var upperBitCount = System.Runtime.InteropServices.Marshal.SizeOf(type) * 8 - 8;
        return Convert.ChangeType(type.Name.StartsWith('U') || upperBitCount == 0 ? number : number << (upperBitCount - 4), type);
    }

    private object? WriteVector(Type table, ParameterInfo parameter, int depth)
    {
        var writer = table.GetMethods().Single(method =>
            method.Name.Equals($"Create{parameter.Name}Vector", StringComparison.OrdinalIgnoreCase));
        var elementType = writer.GetParameters()[1].ParameterType.GenericTypeArguments[0];
        if (elementType.IsGenericType && depth >= MaxDepth)
            return null;
        return GetType().GetMethod(nameof(WriteElements), BindingFlags.NonPublic | BindingFlags.Instance)!
            .MakeGenericMethod(elementType).Invoke(this, [writer, depth]);
    }

    private VectorOffset WriteElements<T>(MethodInfo writer, int depth)
    {
        // Lists in ScoreEventGradeInfoData need one element per grade.
        var count = writer.DeclaringType == typeof(ScoreEventGradeInfoData) ? Enum.GetValues<ScoreEventGrade>().Length : 2;
        T[] elements = [.. Enumerable.Range(0, count).Select(_ => (T)CreateElement(typeof(T), null, depth))];
        return writer.CreateDelegate<VectorWriter<T>>()(builder, elements);
    }

    private static int GetOffsetValue(object offset) => (int)offset.GetType().GetProperty("Value")!.GetValue(offset)!;
}
