namespace Tovari.Engine;

/// <summary>The parts and nested templates that templates can use.</summary>
public class TemplateSources
{
    private readonly Dictionary<string, SourceElement> parts = new(StringComparer.Ordinal);

    public virtual IEnumerable<string> PartNames => parts.Keys;

    /// <summary>Adds all parts of a file, which are the children of its root element.</summary>
    public void AddParts(SourceElement root)
    {
        foreach (var part in root.Children)
            AddPart(part);
    }

    public void AddPart(SourceElement part)
    {
        if (part.Name != "part" || part["name"] is not { Length: > 0 } name || !char.IsUpper(name[0]) || part.Children.Count != 1)
            throw new ContentException(part.Place, "TMP01", "A part must have the form <part name=\"Name\">one element</part>, and its name must begin with a capital letter");
        if (TemplateTypes.FindComponent(name) != null)
            throw new ContentException(part.Place, "TMP01", $"{name} is the name of a component. Choose another name for the part.");
        if (!parts.TryAdd(name, part))
            throw new ContentException(part.Place, "TMP01", $"The part {name} is already defined in {parts[name].Place}");
    }

    public virtual SourceElement? FindPart(string name) => parts.GetValueOrDefault(name);

    /// <summary>Returns the source of another template by its path without extension, null if there is none.</summary>
    public virtual SourceElement? FindTemplate(string path) => null;
}
