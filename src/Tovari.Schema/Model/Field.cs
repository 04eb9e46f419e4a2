namespace Tovari.Schema.Model;

/// <summary>
/// A field with its resolved type, from which code is generated. A declared field that holds a union becomes two fields: the first is a scalar that
/// specifies which member is stored.
/// </summary>
internal sealed record Field(
    FieldDeclaration Declaration, string Name, int Index, FieldKind Kind, string TypeName, ScalarType? Scalar, string Default)
{
    /// <summary>The declaration of the union that the field holds; null unless <see cref="Kind"/> is <see cref="FieldKind.Union"/>.</summary>
    public EnumDeclaration? Union { get; init; }

    public bool IsVector => Declaration.IsVector;

    /// <summary>The position, in bytes, at which the FlatBuffers vtable holds the offset of this field.</summary>
    public int SlotOffset => 4 + (2 * Index);

    /// <summary>Size of the field, or of one element of a vector, in bytes. Everything except scalars is stored as an offset.</summary>
    public int ElementSize => Scalar?.Size ?? 4;

    public int Size => IsVector ? 4 : ElementSize;

    /// <summary>The name as a parameter. The @ allows keywords of C#.</summary>
    public string ArgumentName => "@" + char.ToLowerInvariant(Name[0]) + Name.Substring(1);
}
