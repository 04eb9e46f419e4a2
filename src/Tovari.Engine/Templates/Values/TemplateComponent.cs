namespace Tovari.Engine;

/// <summary>A component of a template, and the fields to set on it in the order of the list.</summary>
internal sealed class TemplateComponent(Type type) : TemplateNode
{
    public Type Type { get; } = type;

    public bool Enabled { get; set; } = true;

    public List<MemberValue> Fields { get; } = [];

    public void SetIndex(int index) => Index = index;
}
