using System.Reflection;

namespace Tovari.Content;

/// <summary>Fills the fields of masters that are stored as JSON. In the CSV files, fields of nested objects are written as "Object.Field".</summary>
internal static class ObjectWriter
{
    public static T Fill<T>(T master, MasterEntry entry, string prefix = "") where T : notnull
    {
        foreach (var property in master.GetType().GetProperties().Where(p => p.CanWrite))
            Fill(property.PropertyType, prefix + property.Name, entry, value => property.SetValue(master, value));
        foreach (var field in master.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            Fill(field.FieldType, prefix + field.Name, entry, value => field.SetValue(master, value));
        return master;
    }

    private static void Fill(Type type, string name, MasterEntry entry, Action<object> set)
    {
        if (MasterValues.CanParse(type))
        {
            if (entry.Read(name, type) is { } value)
                set(value);
        }
        else if (entry.FieldNames.Any(f => f.StartsWith(name + '.', StringComparison.Ordinal)))
        {
            set(Fill(Activator.CreateInstance(type)!, entry, name + '.'));
        }
    }
}
