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
        code.Line($"var table = verifier.Enter(\"{table.Name}\", position);");
        foreach (var field in fields)
            WriteVerification(field);
        code.Line("verifier.Leave();");
        code.Close();
    }

    private void WriteVerification(Field field)
    {
        var place = $"\"{field.Name}\", {field.Slot}";
        if (field.Declaration.Has("required"))
            code.Line($"table.Require({place});");
        if (field.Kind == FieldKind.Union)
            WriteUnionVerification(field, field.Union!);
        else
            code.Line((field.Kind, field.IsVector) switch
            {
                (FieldKind.Scalar, false) => $"table.Scalar({place}, {field.Size});",
                (FieldKind.Scalar, true) => $"table.Vector({place}, {field.ElementSize});",
                (FieldKind.Text, false) => $"table.Vector({place}, 1);",
                (FieldKind.Text, true) => $"table.Texts({place});",
                (_, false) => $"table.Table({place}, {field.TypeName}.Verify);",
                (_, true) => $"table.Tables({place}, {field.TypeName}.Verify);",
            });
    }

    private void WriteUnionVerification(Field field, EnumDeclaration union)
    {
        // Members that a newer writer added are never followed, so there is nothing to check in them.
        code.Open($"switch (({union.CodeName})table.ReadByte({field.Slot - 2}))");
        foreach (var member in union.Members.FindAll(member => member.TableName != null))
        {
            code.Line($"case {union.CodeName}.{member.Name}:");
            code.Line($"    table.Table(\"{field.Name}\", {field.Slot}, {types.TableOf(union, member).CodeName}.Verify);");
            code.Line("    break;");
        }

        code.Close();
    }
}
