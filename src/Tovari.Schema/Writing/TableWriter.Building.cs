using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    private string OffsetType => $"global::Tovari.Offset<{table.CodeName}>";

    private void WriteBuilders()
    {
        code.Line();
        WriteCreate();
        code.Line($"public static void Start{table.Name}(FlatBufferBuilder builder) => builder.StartTable({slotCount});");
        foreach (var field in fields)
            WriteAdd(field);
        WriteEnd();
        if (table.Identifier is { } identifier)
        {
            code.Line($"public static void Finish{table.Name}Buffer(FlatBufferBuilder builder, {OffsetType} offset) =>");
            code.Line($"    builder.Finish(offset.Value, \"{identifier}\");");
        }
    }

    private void WriteCreate()
    {
        code.Line($"public static {OffsetType} Create{table.Name}(");
        code.Line("    FlatBufferBuilder builder" + (fields.Count > 0 ? "," : ")"));
        for (var i = 0; i < fields.Count; i++)
        {
            var fallback = fields[i] is { Kind: FieldKind.Scalar, IsVector: false } scalar ? scalar.Default : "default";
            var end = i < fields.Count - 1 ? "," : ")";
            code.Line($"    {ArgumentType(fields[i])} {fields[i].ArgumentName} = {fallback}{end}");
        }

        code.Open();
        code.Line($"Start{table.Name}(builder);");
        // The largest fields first, so that no gaps are left between them. Another order would also change the bytes of each record.
        foreach (var field in fields.OrderByDescending(field => field.Size).ThenByDescending(field => field.Index))
            code.Line($"Add{field.Name}(builder, {field.ArgumentName});");
        code.Line($"return End{table.Name}(builder);");
        code.Close();
    }

    private void WriteAdd(Field field)
    {
        var (name, argument) = (field.Name, field.ArgumentName);
        var head = $"public static void Add{name}(FlatBufferBuilder builder, {ArgumentType(field)} {argument}) =>";
        code.Line(head);
        if (field is { Kind: FieldKind.Scalar, IsVector: false, Scalar: { } scalar })
            code.Line($"    builder.Add{scalar.BuilderName}({field.Index}, ({scalar.CodeName}){argument}, ({scalar.CodeName}){field.Default});");
        else
            code.Line($"    builder.AddOffset({field.Index}, {argument}{(field.Kind == FieldKind.Union ? "" : ".Value")}, 0);");

        if (!field.IsVector)
            return;
        var write = field.Kind == FieldKind.Scalar ? "WriteVector" : "WriteOffsets";
        code.Line($"public static VectorOffset Create{name}Vector(FlatBufferBuilder builder, global::System.ReadOnlySpan<{ElementType(field)}> elements) =>");
        code.Line($"    {write}(builder, elements);");
        code.Line($"public static void Start{name}Vector(FlatBufferBuilder builder, int count) =>");
        code.Line($"    builder.StartVector({field.ElementSize}, count, {field.ElementSize});");
    }

    private void WriteEnd()
    {
        code.Open($"public static {OffsetType} End{table.Name}(FlatBufferBuilder builder)");
        code.Line("var offset = builder.EndTable();");
        foreach (var field in fields.FindAll(field => field.Declaration.Has("required")))
            code.Line($"Require(builder, offset, {field.Slot});");
        code.Line($"return new {OffsetType}(offset);");
        code.Close();
    }

    private static string ArgumentType(Field field) => field.IsVector ? "VectorOffset" : ElementType(field);

    private static string ElementType(Field field) => field.Kind switch
    {
        FieldKind.Scalar => field.TypeName,
        FieldKind.Text => "StringOffset",
        FieldKind.Table => $"global::Tovari.Offset<{field.TypeName}>",
        // The type of a union's value is only known at run time, so the argument is a plain offset.
        _ => "int",
    };
}
