using System.Reflection;
using Google.FlatBuffers;

namespace Tovari.Content;

/// <summary>
/// Writes records as FlatBuffers tables. Calls the generated code through reflection, so that new fields need no code here. In the CSV files, the
/// fields of nested tables have no prefix.
/// </summary>
internal static class TableWriter
{
    // Fields that can be negative: EvolutionQuestId is -1 for cards without a quest, and ConditionId is a key that uses all bits.
    private static readonly string[] SignedFields = [nameof(CardType.EvolutionQuestId), nameof(QuestConditionMaster.ConditionId)];

    private delegate VectorOffset CreateVector<T>(FlatBufferBuilder builder, ReadOnlySpan<T> elements);

    public static T Write<T>(MasterEntry entry) where T : Table, new()
    {
        var builder = new FlatBufferBuilder(256);
        var table = WriteTable(builder, typeof(T), entry);
        typeof(T).GetMethod($"Finish{typeof(T).Name}Buffer")!.Invoke(null, [builder, table]);
        return Table.GetRootAsCardType<T>(new ByteBuffer(builder.SizedByteArray()));
    }

    private static object WriteTable(FlatBufferBuilder builder, Type table, MasterEntry entry)
    {
        var create = table.GetMethod("Create" + table.Name)!;
        var fields = create.GetParameters();
        var arguments = new object[fields.Length];
        arguments[0] = builder;
        for (var i = 1; i < fields.Length; i++)
            arguments[i] = WriteField(builder, table, fields, fields[i], entry) ?? Type.Missing;
        return create.Invoke(null, BindingFlags.OptionalParamBinding, null, arguments, null)!;
    }

    /// <summary>Returns a field as an argument for the generated Create method; null to omit the field.</summary>
    private static object? WriteField(FlatBufferBuilder builder, Type table, ParameterInfo[] fields, ParameterInfo field, MasterEntry entry)
    {
        var name = char.ToUpperInvariant(field.Name![0]) + field.Name[1..];
        var type = field.ParameterType;
        if (type == typeof(StringOffset))
            return entry.Read(name, typeof(string)) is string text ? builder.CreateString(text) : null;
        if (type == typeof(VectorOffset))
            return WriteVector(builder, table.GetMethod($"Create{name}Vector")!, name, entry);
        // Offset<T>, a nested table.
        if (type.IsGenericType)
            return WriteTable(builder, type.GetGenericArguments()[0], entry);
        return FindUnionEnum(fields, field) is { } unionEnum
            ? WriteUnion(builder, name + "Type", unionEnum, entry)
            : ReadValue(entry, name, type);
    }

    /// <summary>
    /// Returns the enum with the members of a union, such as the type of "rewardType" for the union "reward"; null for other fields.
    /// </summary>
    private static Type? FindUnionEnum(ParameterInfo[] fields, ParameterInfo field)
    {
        var type = field.ParameterType == typeof(int) ? Array.Find(fields, f => f.Name == field.Name + "Type")?.ParameterType : null;
        return type?.IsEnum == true && Enum.IsDefined(type, "NONE") ? type : null;
    }

    private static object? WriteUnion(FlatBufferBuilder builder, string name, Type unionEnum, MasterEntry entry)
    {
        var member = entry.Read(name, unionEnum);
        // Without a valid member, it isn't known which other fields are valid.
        if (member == null && entry.HasField(name))
            entry.IgnoreRemainingFields();
        if (member == null || Convert.ToInt32(member) == 0)
            return null;
        var table = WriteTable(builder, typeof(Table).Assembly.GetType($"{nameof(Tovari)}.{member}")!, entry);
        // The Create method expects a union as an int: the value of the table's Offset<T>.
        return table.GetType().GetProperty(nameof(Offset<CardType>.Value))!.GetValue(table);
    }

    private static object? WriteVector(FlatBufferBuilder builder, MethodInfo create, string name, MasterEntry entry)
    {
        var element = create.GetParameters()[1].ParameterType.GetGenericArguments()[0];
        if (ReadValue(entry, name, element.MakeArrayType()) is not Array elements)
            return null;
        var call = typeof(TableWriter).GetMethod(nameof(InvokeCreateVector), BindingFlags.Static | BindingFlags.NonPublic)!;
        return call.MakeGenericMethod(element).Invoke(null, [create, builder, elements]);
    }

    private static object? ReadValue(MasterEntry entry, string name, Type type)
    {
        var value = entry.Read(name, type);
        var isNegative = value is < 0 or < 0L || (value is int[] numbers && Array.Exists(numbers, n => n < 0));
        if (isNegative && !SignedFields.Contains(name))
            entry.Report(name, "Must not be negative");
        return value;
    }

    // Reflection can't pass spans, but a delegate can.
    private static VectorOffset InvokeCreateVector<T>(MethodInfo create, FlatBufferBuilder builder, T[] elements) =>
        create.CreateDelegate<CreateVector<T>>()(builder, elements);
}
