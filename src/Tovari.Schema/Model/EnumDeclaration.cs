namespace Tovari.Schema.Model;

/// <summary>An enumeration, or a union: the enumeration of the tables that one field may hold.</summary>
internal sealed record EnumDeclaration(
    string Namespace, string Name, string Documentation, int Position, Dictionary<string, string> Attributes,
    ScalarType IntegerType, bool IsUnion, List<EnumMember> Members)
    : Declaration(Namespace, Name, Documentation, Position, Attributes);
