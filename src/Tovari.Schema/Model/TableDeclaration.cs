namespace Tovari.Schema.Model;

internal sealed record TableDeclaration(
    string Namespace, string Name, string Documentation, int Position, Dictionary<string, string> Attributes,
    List<FieldDeclaration> Fields)
    : Declaration(Namespace, Name, Documentation, Position, Attributes)
{
    /// <summary>The four characters that identify a buffer whose root is this table; null for none.</summary>
    public string? Identifier => Attributes.TryGetValue("identifier", out var identifier) ? identifier : null;
}
