namespace Tovari.Schema.Model;

/// <summary>A type that a schema file declares.</summary>
internal abstract record Declaration(
    string Namespace, string Name, string Documentation, int Position, Dictionary<string, string> Attributes)
{
    public string FullName => Namespace.Length == 0 ? Name : Namespace + "." + Name;

    /// <summary>The full name for generated code, because a member there may have the same name as the type.</summary>
    public string CodeName => "global::" + FullName;
}
