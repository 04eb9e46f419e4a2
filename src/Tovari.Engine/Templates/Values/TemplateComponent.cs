namespace Tovari.Engine;

/// <summary>A component of a template and the fields to set on it, in their order.</summary>
internal sealed class TemplateComponent(Type type) : TemplatePart
{
    public Type Type { get; } = type;

    public bool Enabled { get; set; } = true;

    public List<TemplateField> Fields { get; } = [];

    public void Number(int index) => Index = index;
}
