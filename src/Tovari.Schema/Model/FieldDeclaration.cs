namespace Tovari.Schema.Model;

internal sealed record FieldDeclaration(
    string SchemaName, string TypeName, bool IsVector, string? Default, string Documentation, int Position,
    Dictionary<string, string> Attributes)
{
    /// <summary>
    /// The name in code. The schema compiler refuses a field called like a table, so the schema may say the name apart.
    /// </summary>
    public string Name => Attributes.TryGetValue("name", out var name) ? name : SchemaName;

    public bool Has(string attribute) => Attributes.ContainsKey(attribute);
}
