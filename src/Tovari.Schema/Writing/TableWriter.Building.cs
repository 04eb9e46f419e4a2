/*
 * Writes the static methods with which callers build a record of the table: Create, Start, an Add
 * for each field, End and, if the table has an identifier, Finish. The generated Create calls
 * Start, the Add methods and End in this order, which callers who use them directly must also
 * keep. The Add methods address a field by its index, while the checks in End use its slot offset.
 */
using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal sealed partial class TableWriter
{
    /// <summary>
    /// Typed by the table's class, so that the compiler rejects the offset of another kind of
    /// table.
    /// </summary>
    private string OffsetType => $"global::Tovari.Offset<{table.CodeName}>";

    private void WriteBuilderMethods()
    {
        code.WriteLine();
        WriteCreateMethod();
        // Slots of deprecated fields are reserved too, so the number can exceed that of the Add
        // methods.
        code.WriteLine($"public static void Start{table.Name}(FlatBufferBuilder builder) => builder.StartTable({slotCount});");
        foreach (var field in fields)
            WriteFieldBuilderMethods(field);
        WriteEndMethod();
        if (table.Identifier is { } identifier)
        {
            code.WriteLine($"public static void Finish{table.Name}Buffer(FlatBufferBuilder builder, {OffsetType} offset) =>");
            code.WriteLine($"    builder.Finish(offset.Value, \"{identifier}\");");
        }
    }

    private void WriteCreateMethod()
    {
        code.WriteLine($"public static {OffsetType} Create{table.Name}(");
        // Without fields, the loop below writes nothing, so the parameter list must be closed
        // here.
        code.WriteLine("    FlatBufferBuilder builder" + (fields.Count > 0 ? "," : ")"));
        for (var i = 0; i < fields.Count; i++)
        {
            // A single scalar falls back to the default of the schema. Vectors and offsets fall
            // back to offset 0, which AddOffset also gets as its default.
            var fallback = fields[i] is { Kind: FieldKind.Scalar, IsVector: false } scalar ? scalar.Default : "default";
            var end = i < fields.Count - 1 ? "," : ")";
            code.WriteLine($"    {GetArgumentType(fields[i])} {fields[i].ArgumentName} = {fallback}{end}");
        }

        code.OpenBlock();
        code.WriteLine($"Start{table.Name}(builder);");
        // The largest fields first, so that no gaps are left between them. Another order would also change the bytes of records.
        foreach (var field in fields.OrderByDescending(field => field.Size).ThenByDescending(field => field.Index))
            code.WriteLine($"Add{field.Name}(builder, {field.ArgumentName});");
        code.WriteLine($"return End{table.Name}(builder);");
        code.CloseBlock();
    }

    private void WriteFieldBuilderMethods(Field field)
    {
        var (name, argument) = (field.Name, field.ArgumentName);
        var head = $"public static void Add{name}(FlatBufferBuilder builder, {GetArgumentType(field)} {argument}) =>";
        code.WriteLine(head);
        // The parameter has the field's own type, but the builder method expects the scalar's, so
        // value and default are both cast.
        if (field is { Kind: FieldKind.Scalar, IsVector: false, Scalar: { } scalar })
            code.WriteLine($"    builder.Add{scalar.BuilderName}({field.Index}, ({scalar.CodeName}){argument}, ({scalar.CodeName}){field.Default});");
        else
            code.WriteLine($"    builder.AddOffset({field.Index}, {argument}{(field.Kind == FieldKind.Union ? "" : ".Value")}, 0);");

        if (!field.IsVector)
            return;
        var write = field.Kind == FieldKind.Scalar ? "WriteVector" : "WriteOffsets";
        code.WriteLine($"public static VectorOffset Create{name}Vector(FlatBufferBuilder builder, global::System.ReadOnlySpan<{GetElementType(field)}> elements) =>");
        code.WriteLine($"    {write}(builder, elements);");
        code.WriteLine($"public static void Start{name}Vector(FlatBufferBuilder builder, int count) =>");
        code.WriteLine($"    builder.StartVector({field.ElementSize}, count, {field.ElementSize});");
    }

    private void WriteEndMethod()
    {
        code.OpenBlock($"public static {OffsetType} End{table.Name}(FlatBufferBuilder builder)");
        // Require needs the offset that EndTable returns, so required fields are checked only once
        // the table is complete.
        code.WriteLine("var offset = builder.EndTable();");
        foreach (var field in fields.FindAll(field => field.Declaration.HasAttribute("required")))
            code.WriteLine($"Require(builder, offset, {field.SlotOffset});");
        code.WriteLine($"return new {OffsetType}(offset);");
        code.CloseBlock();
    }

    /// <summary>
    /// A vector is passed as an offset whatever its elements are, because FlatBuffers doesn't allow
    /// one to be created while a table is being built.
    /// </summary>
    private static string GetArgumentType(Field field) => field.IsVector ? "VectorOffset" : GetElementType(field);

    private static string GetElementType(Field field) => field.Kind switch
    {
        FieldKind.Scalar => field.TypeName,
        FieldKind.Text => "StringOffset",
        FieldKind.Table => $"global::Tovari.Offset<{field.TypeName}>",
        // The type of a union's value is only known at run time, so the argument is a plain offset.
        _ => "int",
    };
}
