namespace Tovari.Schema.Model;

/// <summary>
/// A field whose type is known: what the writers of code need. A union counts as two fields, the first of them a
/// scalar that names the member.
/// </summary>
internal sealed record Field(
    FieldDeclaration Declaration, string Name, int Index, FieldKind Kind, string TypeName, ScalarType? Scalar, string Default)
{
    public EnumDeclaration? Union { get; init; }

    public bool IsVector => Declaration.IsVector;

    /// <summary>Where the table of offsets says where this field lies.</summary>
    public int Slot => 4 + (2 * Index);

    /// <summary>The width of the field, or of one element of a vector. Everything that isn't a scalar is an offset.</summary>
    public int ElementSize => Scalar?.Size ?? 4;

    public int Size => IsVector ? 4 : ElementSize;

    /// <summary>The name as an argument; the sign keeps words of the language apart.</summary>
    public string ArgumentName => "@" + char.ToLowerInvariant(Name[0]) + Name.Substring(1);
}
