namespace Tovari.Schema.Model;

internal sealed record FieldDeclaration(
    string SchemaName, string TypeName, bool IsVector, string? Default, string Documentation, int Position,
    Dictionary<string, string> Attributes)
{
    /// <summary>
    /// The name in C#. A schema can set it with an attribute, because the FlatBuffers schema compiler rejects a field that is named like a table.
    /// </summary>
    public string Name => Attributes.TryGetValue("name", out var name) ? name : SchemaName;

    public bool HasAttribute(string attribute) => Attributes.ContainsKey(attribute);
}
