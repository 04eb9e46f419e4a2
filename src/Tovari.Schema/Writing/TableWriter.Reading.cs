/*
 * Writes the members that read the fields of a stored record. WriteGetters puts the documentation
 * first and then distinguishes single values from vectors; a union gets a generic method that
 * checks the stored type. The generated code passes the slot offset of a field to the read methods
 * of the base class, with the default for single scalars, so a field is decoded only when it is
 * asked for.
 */
using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    private void WriteGetters(Field field)
    {
        code.WriteLine();
        code.WriteDocumentation(field.Declaration.Documentation);
        if (field.IsVector)
            WriteVectorGetters(field);
        else
            WriteValueGetters(field);
    }

    private void WriteValueGetters(Field field)
    {
        var (name, type, slot) = (field.Name, field.TypeName, field.SlotOffset);
        switch (field.Kind)
        {
            case FieldKind.Scalar when type == "bool":
                code.WriteLine($"public bool {name} => ReadBool({slot}, {field.Default});");
                break;
            case FieldKind.Scalar:
                code.WriteLine($"public {type} {name} => Read<{type}>({slot}, {field.Default});");
                break;
            case FieldKind.Text:
                // A cached text is decoded on first use and kept until ForgetTexts. If ReadText
                // returns null, ??= calls it again on the next access.
                code.WriteLine($"public string? {name} => {(IsCached(field) ? GetCacheFieldName(field) + " ??= " : "")}ReadText({slot});");
                code.WriteLine($"public global::System.ArraySegment<byte>? Get{name}Bytes() => ReadBytes({slot}, 1);");
                break;
            case FieldKind.Table:
                // The property creates an object on each access. The method with obj lets callers
                // reuse one.
                code.WriteLine($"public {type}? {name} => Get{name}(new {type}());");
                code.WriteLine($"public {type}? Get{name}({type} obj) => ReadTable({slot}, obj);");
                break;
            default:
                WriteUnionGetter(field, field.Union!);
                break;
        }

        if (field.Declaration.HasAttribute("mutable"))
            code.WriteLine($"public bool Mutate{name}({type} value) => Overwrite({slot}, value);");
    }

    private void WriteUnionGetter(Field field, EnumDeclaration union)
    {
        // The generated method returns null if another table is stored than the caller expects.
        code.OpenBlock($"public T? Get{field.Name}<T>(T obj) where T : global::Tovari.Table");
        // Both the stored member and the class of obj count: if member A is stored and obj belongs
        // to the table of member B, isStored is false.
        code.OpenBlock($"var isStored = {field.Name}Type switch");
        foreach (var (member, stored) in types.GetMembersWithTable(union))
            code.WriteLine($"{union.CodeName}.{member.Name} => obj is {stored.CodeName},");
        // Covers members without a table and values that this schema doesn't know, such as those
        // of a newer version.
        code.WriteLine("_ => false,");
        code.CloseBlock("};");
        code.WriteLine($"return isStored ? ReadTable({field.SlotOffset}, obj) : null;");
        code.CloseBlock();
    }

    private void WriteVectorGetters(Field field)
    {
        var (name, type, slot) = (field.Name, field.TypeName, field.SlotOffset);
        code.WriteLine($"public int {name}Length => ReadLength({slot});");
        switch (field.Kind)
        {
            // Elements of texts and tables are offsets, so both cases return before the getter for
            // raw bytes is written.
            case FieldKind.Text:
                code.WriteLine($"public string? Get{name}(int j) => ReadTextElement({slot}, j);");
                return;
            case FieldKind.Table:
                code.WriteLine($"public {type}? Get{name}(int j) => Get{name}(new {type}(), j);");
                code.WriteLine($"public {type}? Get{name}({type} obj, int j) => ReadTableElement({slot}, obj, j);");
                return;
            case FieldKind.Scalar when type == "bool":
                // Booleans are read as bytes, and each value except 0 counts as true.
                code.WriteLine($"public bool Get{name}(int j) => ReadElement<byte>({slot}, j) != 0;");
                break;
            default:
                code.WriteLine($"public {type} Get{name}(int j) => ReadElement<{type}>({slot}, j);");
                break;
        }

        code.WriteLine($"public global::System.ArraySegment<byte>? Get{name}Bytes() => ReadBytes({slot}, {field.ElementSize});");
    }
}
