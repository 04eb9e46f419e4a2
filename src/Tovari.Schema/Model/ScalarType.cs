namespace Tovari.Schema.Model;

/// <summary>A number or boolean: its names in the schema, in C# and in the methods of the builder, and its size in bytes.</summary>
internal sealed record ScalarType(string SchemaName, string CodeName, int Size, string BuilderName)
{
    /// <summary>Also the type of the number that specifies which member of a union is stored.</summary>
    public static readonly ScalarType Byte = new("ubyte", "byte", 1, "Byte");

    private static readonly ScalarType[] All =
    [
        new("bool", "bool", 1, "Bool"),
        new("byte", "sbyte", 1, "Sbyte"),
        Byte,
        new("short", "short", 2, "Short"),
        new("ushort", "ushort", 2, "Ushort"),
        new("int", "int", 4, "Int"),
        new("uint", "uint", 4, "Uint"),
        new("long", "long", 8, "Long"),
        new("ulong", "ulong", 8, "Ulong"),
    ];

    public static ScalarType? Find(string schemaName) => Array.Find(All, type => type.SchemaName == schemaName);
}
