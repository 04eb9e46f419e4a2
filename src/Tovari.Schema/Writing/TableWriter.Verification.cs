using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    private void WriteVerification()
    {
        code.Line();
        code.Line("internal override void VerifyAt(global::Tovari.RecordVerifier verifier, int position) => Verify(verifier, position);");
        code.Line();
        code.Open("internal static void Verify(global::Tovari.RecordVerifier verifier, int position)");
        code.Line($"var table = verifier.Enter(\"{table.Name}\", position, [{string.Join(", ", SizesBySlot())}]);");
        foreach (var field in fields)
            WriteVerification(field);
        code.Line("verifier.Leave();");
        code.Close();
    }

    /// <summary>Returns the size of each slot in bytes; 0 for deprecated fields, because they are never read.</summary>
    private int[] SizesBySlot()
    {
        var sizes = new int[slotCount];
        foreach (var field in fields)
            sizes[field.Index] = field.Size;
        return sizes;
    }

    private void WriteVerification(Field field)
    {
        var place = $"\"{field.Name}\", {field.Slot}";
        if (field.Declaration.Has("required"))
            code.Line($"table.Require({place});");
        if (field.Kind == FieldKind.Union)
            WriteUnionVerification(field, field.Union!);
        else if (field.Kind == FieldKind.Table)
            code.Line($"table.{(field.IsVector ? "Tables" : "Table")}({place}, {field.TypeName}.Verify);");
        else if (field is { Kind: FieldKind.Text, IsVector: true })
            code.Line($"table.Texts({place});");
        else if (field.IsVector || field.Kind == FieldKind.Text)
            code.Line($"table.Vector({place}, {(field.Kind == FieldKind.Text ? 1 : field.ElementSize)});");
    }

    private void WriteUnionVerification(Field field, EnumDeclaration union)
    {
        // Members that a newer version has written aren't checked, because they are never read.
        code.Open($"switch (({union.CodeName})table.ReadByte({field.Slot - 2}))");
        foreach (var (member, stored) in types.TablesOf(union))
        {
            code.Line($"case {union.CodeName}.{member.Name}:");
            code.Line($"    table.Table(\"{field.Name}\", {field.Slot}, {stored.CodeName}.Verify);");
            code.Line("    break;");
        }

        code.Close();
    }
}
