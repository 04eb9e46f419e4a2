using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

/// <summary>Writes the accessor class of one table: reading, building and checking.</summary>
internal sealed partial class TableWriter
{
    private readonly TableDeclaration table;
    private readonly SchemaTypes types;
    private readonly List<Field> fields;
    private readonly int slotCount;
    private readonly CodeWriter code;

    private TableWriter(TableDeclaration table, SchemaTypes types)
    {
        this.table = table;
        this.types = types;
        fields = types.FieldsOf(table, out slotCount);
        code = CodeWriter.ForType(table);
    }

    public static string Write(TableDeclaration table, SchemaTypes types) => new TableWriter(table, types).Write();

    private string Write()
    {
        code.Open($"public sealed partial class {table.Name} : global::Tovari.Table");
        WriteRoot();
        WritePositioning();
        foreach (var field in fields)
            WriteGetters(field);
        WriteBuilders();
        WriteVerification();
        code.Close();
        return code.ToString();
    }

    private void WriteRoot()
    {
        var name = table.Name;
        code.Line($"public static {name} GetRootAs{name}(ByteBuffer bb) => GetRootAsCardType<{name}>(bb);");
        code.Line($"public static {name} GetRootAs{name}(ByteBuffer bb, {name} obj) => GetRootAsCardType<{name}>(bb, obj);");
        if (table.Identifier is not { } identifier)
            return;
        code.Line($"public static string GetIdentifier() => \"{identifier}\";");
        code.Line($"public static bool {name}BufferHasIdentifier(ByteBuffer bb) => HasIdentifier(bb, \"{identifier}\");");
    }

    private void WritePositioning()
    {
        var cached = fields.FindAll(IsCached);
        code.Line();
        code.Open($"public {table.Name} __init(int i, ByteBuffer bb)");
        code.Line("MoveTo(i, bb);");
        code.Line("return this;");
        code.Close();
        if (cached.Count == 0)
            return;

        code.Line();
        foreach (var field in cached)
            code.Line($"private string? {CacheOf(field)};");
        code.Open("protected override void ForgetTexts()");
        foreach (var field in cached)
            code.Line($"{CacheOf(field)} = null;");
        code.Close();
    }

    private static bool IsCached(Field field) => field.Declaration.Has("cached");

    private static string CacheOf(Field field) => "cached" + field.Name;
}
