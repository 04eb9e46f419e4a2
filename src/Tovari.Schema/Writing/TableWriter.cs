/*
 * Turns one table declaration into the source of a C# class. The static Write creates a writer for
 * this table alone. Its constructor looks up the fields, and the instance method then appends root
 * methods, initialization, getters, builder methods and verification to the same CodeWriter, whose
 * text it returns. The order of these calls is therefore the order in the generated class.
 */
using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

/// <summary>Writes the generated class for reading, building and checking one kind of table.</summary>
internal sealed partial class TableWriter
{
    private readonly TableDeclaration table;
    private readonly SchemaTypes types;
    private readonly List<Field> fields;
    /// <summary>
    /// Can be greater than the number of fields, because deprecated ones keep their slot but are
    /// left out of the list.
    /// </summary>
    private readonly int slotCount;
    private readonly CodeWriter code;

    private TableWriter(TableDeclaration table, SchemaTypes types)
    {
        this.table = table;
        this.types = types;
        fields = types.GetFields(table, out slotCount);
        code = CodeWriter.CreateWithHeader(table);
    }

    public static string Write(TableDeclaration table, SchemaTypes types) => new TableWriter(table, types).Write();

    private string Write()
    {
        code.OpenBlock($"public sealed partial class {table.Name} : global::Tovari.Table");
        WriteRootMethods();
        WriteInitializationAndCache();
        foreach (var field in fields)
            WriteGetters(field);
        WriteBuilderMethods();
        WriteVerification();
        code.CloseBlock();
        return code.ToString();
    }

    private void WriteRootMethods()
    {
        var name = table.Name;
        // GetRootAsCardType is generic and called for every table, whatever its name suggests.
        code.WriteLine($"public static {name} GetRootAs{name}(ByteBuffer bb) => GetRootAsCardType<{name}>(bb);");
        code.WriteLine($"public static {name} GetRootAs{name}(ByteBuffer bb, {name} obj) => GetRootAsCardType<{name}>(bb, obj);");
        // Both methods below compare or return the identifier, so a table without one gets
        // neither.
        if (table.Identifier is not { } identifier)
            return;
        code.WriteLine($"public static string GetIdentifier() => \"{identifier}\";");
        code.WriteLine($"public static bool {name}BufferHasIdentifier(ByteBuffer bb) => HasIdentifier(bb, \"{identifier}\");");
    }

    private void WriteInitializationAndCache()
    {
        var cached = fields.FindAll(IsCached);
        code.WriteLine();
        code.OpenBlock($"public {table.Name} __init(int i, ByteBuffer bb)");
        code.WriteLine("MoveTo(i, bb);");
        code.WriteLine("return this;");
        code.CloseBlock();
        if (cached.Count == 0)
            return;

        code.WriteLine();
        foreach (var field in cached)
            code.WriteLine($"private string? {GetCacheFieldName(field)};");
        // The getters keep cached texts, so an object moved to another record would still return
        // the old ones if a field were left out here.
        code.OpenBlock("protected override void ForgetTexts()");
        foreach (var field in cached)
            code.WriteLine($"{GetCacheFieldName(field)} = null;");
        code.CloseBlock();
    }

    private static bool IsCached(Field field) => field.Declaration.HasAttribute("cached");

    private static string GetCacheFieldName(Field field) => "cached" + field.Name;
}
