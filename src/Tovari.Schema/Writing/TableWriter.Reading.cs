using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    private void WriteGetters(Field field)
    {
        code.Line();
        code.Documentation(field.Declaration.Documentation);
        if (field.IsVector)
            WriteVectorGetters(field);
        else
            WriteValueGetters(field);
    }

    private void WriteValueGetters(Field field)
    {
        var (name, type, slot) = (field.Name, field.TypeName, field.Slot);
        switch (field.Kind)
        {
            case FieldKind.Scalar when type == "bool":
                code.Line($"public bool {name} => ReadBool({slot}, {field.Default});");
                break;
            case FieldKind.Scalar:
                code.Line($"public {type} {name} => Read<{type}>({slot}, {field.Default});");
                break;
            case FieldKind.Text:
                code.Line($"public string? {name} => {(IsCached(field) ? CacheOf(field) + " ??= " : "")}ReadText({slot});");
                code.Line($"public global::System.ArraySegment<byte>? Get{name}Bytes() => ReadBytes({slot}, 1);");
                break;
            case FieldKind.Table:
                code.Line($"public {type}? {name} => Get{name}(new {type}());");
                code.Line($"public {type}? Get{name}({type} obj) => ReadTable({slot}, obj);");
                break;
            default:
                WriteUnionGetter(field, field.Union!);
                break;
        }

        if (field.Declaration.Has("mutable"))
            code.Line($"public bool Mutate{name}({type} value) => Overwrite({slot}, value);");
    }

    private void WriteUnionGetter(Field field, EnumDeclaration union)
    {
        // The generated method returns null if another table is stored than the caller expects.
        code.Open($"public T? Get{field.Name}<T>(T obj) where T : global::Tovari.Table");
        code.Open($"var isStored = {field.Name}Type switch");
        foreach (var (member, stored) in types.TablesOf(union))
            code.Line($"{union.CodeName}.{member.Name} => obj is {stored.CodeName},");
        code.Line("_ => false,");
        code.Close("};");
        code.Line($"return isStored ? ReadTable({field.Slot}, obj) : null;");
        code.Close();
    }

    private void WriteVectorGetters(Field field)
    {
        var (name, type, slot) = (field.Name, field.TypeName, field.Slot);
        code.Line($"public int {name}Length => ReadLength({slot});");
        switch (field.Kind)
        {
            case FieldKind.Text:
                code.Line($"public string? Get{name}(int j) => ReadTextElement({slot}, j);");
                return;
            case FieldKind.Table:
                code.Line($"public {type}? Get{name}(int j) => Get{name}(new {type}(), j);");
                code.Line($"public {type}? Get{name}({type} obj, int j) => ReadTableElement({slot}, obj, j);");
                return;
            case FieldKind.Scalar when type == "bool":
                code.Line($"public bool Get{name}(int j) => ReadElement<byte>({slot}, j) != 0;");
                break;
            default:
                code.Line($"public {type} Get{name}(int j) => ReadElement<{type}>({slot}, j);");
                break;
        }

        code.Line($"public global::System.ArraySegment<byte>? Get{name}Bytes() => ReadBytes({slot}, {field.ElementSize});");
    }
}
