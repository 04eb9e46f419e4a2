using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    private void WriteVerification()
    {
        code.WriteLine();
        code.WriteLine("internal override void VerifyAt(global::Tovari.RecordVerifier verifier, int position) => Verify(verifier, position);");
        code.WriteLine();
        code.OpenBlock("internal static void Verify(global::Tovari.RecordVerifier verifier, int position)");
        code.WriteLine($"var table = verifier.Enter(\"{table.Name}\", position, [{string.Join(", ", GetSlotSizes())}]);");
        foreach (var field in fields)
            WriteVerification(field);
        code.WriteLine("verifier.Leave();");
        code.CloseBlock();
    }

    /// <summary>Returns the size of the field in each slot, in bytes; 0 for deprecated fields, because they are never read.</summary>
    private int[] GetSlotSizes()
    {
        var sizes = new int[slotCount];
        foreach (var field in fields)
            sizes[field.Index] = field.Size;
        return sizes;
    }

    private void WriteVerification(Field field)
    {
        var nameAndSlot = $"\"{field.Name}\", {field.SlotOffset}";
        if (field.Declaration.HasAttribute("required"))
            code.WriteLine($"table.Require({nameAndSlot});");
        if (field.Kind == FieldKind.Union)
            WriteUnionVerification(field, field.Union!);
        else if (field.Kind == FieldKind.Table)
            code.WriteLine($"table.{(field.IsVector ? "Tables" : "Table")}({nameAndSlot}, {field.TypeName}.Verify);");
        else if (field is { Kind: FieldKind.Text, IsVector: true })
            code.WriteLine($"table.Texts({nameAndSlot});");
        else if (field.IsVector || field.Kind == FieldKind.Text)
            code.WriteLine($"table.Vector({nameAndSlot}, {(field.Kind == FieldKind.Text ? 1 : field.ElementSize)});");
    }

    private void WriteUnionVerification(Field field, EnumDeclaration union)
    {
        // Members from a newer version of the schema aren't checked, because they are never read.
        // The previous slot, 2 bytes earlier, belongs to the field that specifies the stored member.
        code.OpenBlock($"switch (({union.CodeName})table.ReadByte({field.SlotOffset - 2}))");
        foreach (var (member, stored) in types.GetMembersWithTable(union))
        {
            code.WriteLine($"case {union.CodeName}.{member.Name}:");
            code.WriteLine($"    table.Table(\"{field.Name}\", {field.SlotOffset}, {stored.CodeName}.Verify);");
            code.WriteLine("    break;");
        }

        code.CloseBlock();
    }
}
