using System.Reflection;
using System.Text.Json.Nodes;

namespace Tovari;

/// <summary>Converts records to JSON through their generated accessors. The schema compiler creates the same JSON from sample records.</summary>
public static class RecordReader
{
    private static readonly BindingFlags DeclaredMemberFlags = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>Fields with another name in the schema, because the schema compiler rejects fields that are named like a table.</summary>
    private static readonly Dictionary<string, string> SchemaNames = new()
    {
        ["RangeTrapMaster"] = "RangeTrap",
        ["PlayerData"] = "Opponent",
    };

    public static JsonObject Read(Table table)
    {
        var fields = new JsonObject();
        foreach (var property in table.GetType().GetProperties(DeclaredMemberFlags))
            ReadField(table, property, fields);
        return fields;
    }

    /// <summary>
    /// Reads one field. A vector has a property like <c>MapElementsLength</c> and a method like <c>GetMapElements</c>. A union has a property like
    /// <c>SpecializationType</c> and a method like <c>GetSpecialization</c>.
    /// </summary>
    private static void ReadField(Table table, PropertyInfo property, JsonObject fields)
    {
        var name = property.Name;
        if (FindElementGetter(table, name) is { } getElement)
        {
            if ((int)property.GetValue(table)! is var length and > 0)
                fields[name[..^6]] = new JsonArray([.. Enumerable.Range(0, length).Select(i => ToJson(getElement.Invoke(table, [i])))]);
        }
        else if (FindUnionGetter(table, name) is { } getMember)
        {
            if (FindUnionMember(property.GetValue(table)!) is not { } member)
                return;
            fields[name[..^4] + "_type"] = member.Name;
            fields[name[..^4]] = ToJson(getMember.MakeGenericMethod(member).Invoke(table, [Activator.CreateInstance(member)]));
        }
        else if (property.GetValue(table) is { } value)
        {
            fields[SchemaNames.GetValueOrDefault(name, name)] = ToJson(value);
        }
    }

    private static MethodInfo? FindElementGetter(Table table, string name) =>
        name.EndsWith("Length") ? table.GetType().GetMethod("Get" + name[..^6], [typeof(int)]) : null;

    private static MethodInfo? FindUnionGetter(Table table, string name) =>
        name.EndsWith("Type")
            ? table.GetType().GetMethods(DeclaredMemberFlags).FirstOrDefault(method => method.Name == "Get" + name[..^4] && method.IsGenericMethod)
            : null;

    private static Type? FindUnionMember(object unionType) =>
        typeof(Table).Assembly.GetTypes().FirstOrDefault(type => type.BaseType == typeof(Table) && type.Name == unionType.ToString());

    private static JsonNode? ToJson(object? value) => value switch
    {
        null => null,
        Table table => Read(table),
        Enum member when Enum.IsDefined(member.GetType(), member) => member.ToString(),
        Enum other => JsonValue.Create(Convert.ToInt64(other)),
        _ => JsonValue.Create(value),
    };
}
