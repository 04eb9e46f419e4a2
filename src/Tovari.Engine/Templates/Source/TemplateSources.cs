namespace Tovari.Engine;

/// <summary>Where templates find the parts and other templates that they are made of.</summary>
public class TemplateSources
{
    private readonly Dictionary<string, SourceElement> parts = new(StringComparer.Ordinal);

    public virtual IEnumerable<string> PartNames => parts.Keys;

    /// <summary>Takes in a file whose root is "parts".</summary>
    public void AddParts(SourceElement root)
    {
        foreach (var part in root.Children)
            AddPart(part);
    }

    public void AddPart(SourceElement part)
    {
        if (part.Name != "part" || part["name"] is not { Length: > 0 } name || !char.IsUpper(name[0]) || part.Children.Count != 1)
            throw new ContentException(part.Place, "TMP01", "A part is written <part name=\"Capital\">one element</part>");
        if (TemplateTypes.FindComponent(name) != null)
            throw new ContentException(part.Place, "TMP01", $"{name} is a component already");
        if (!parts.TryAdd(name, part))
            throw new ContentException(part.Place, "TMP01", $"The part {name} exists already, see {parts[name].Place}");
    }

    public virtual SourceElement? FindPart(string name) => parts.GetValueOrDefault(name);

    /// <summary>The source of another template by its path without ending.</summary>
    public virtual SourceElement? FindTemplate(string path) => null;
}
