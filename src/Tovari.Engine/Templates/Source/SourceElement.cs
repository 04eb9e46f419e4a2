namespace Tovari.Engine;

/// <summary>An XML element with its position in the source file.</summary>
public sealed class SourceElement(string name, SourcePlace place)
{
    public string Name { get; } = name;

    public SourcePlace Place { get; } = place;

    public List<SourceAttribute> Attributes { get; } = [];

    public List<SourceElement> Children { get; } = [];

    /// <summary>The text between the tags, without the blanks around it.</summary>
    public string Text { get; set; } = "";

    public SourceAttribute? FindAttribute(string name)
        => Attributes.Find(a => a.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public string? this[string name] => FindAttribute(name)?.Value;

    public void SetAttribute(SourceAttribute attribute)
    {
        var at = Attributes.FindIndex(a => a.Name.Equals(attribute.Name, StringComparison.OrdinalIgnoreCase));
        if (at < 0)
            Attributes.Add(attribute);
        else
            Attributes[at] = attribute;
    }

    public override string ToString() => $"<{Name}>";
}
