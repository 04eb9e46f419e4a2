namespace Tovari.Engine;

/// <summary>
/// An object with its branch as it was written or copied, ready to be made any number of times. Changes to a template
/// count for everything made from it later.
/// </summary>
public sealed partial class Template : EngineObject
{
    internal Template(TemplateObject root)
    {
        Root = root;
        Root.Number(0);
    }

    public override string Name
    {
        get => Root.Name;
        set => Root.Name = value;
    }

    public string Tag
    {
        get => Root.Tag;
        set => Root.Tag = value;
    }

    /// <summary>The render layer of the topmost object.</summary>
    public int Layer
    {
        get => Root.Layer;
        set => Root.Layer = value;
    }

    internal TemplateObject Root { get; }

    public void SetLayerRecursively(int layer) => Root.SetLayerRecursively(layer);

    /// <summary>Reads a template from its text; mistakes come as a <see cref="ContentException"/> with file and line.</summary>
    public static Template Parse(string text, string file = "template", TemplateSources? sources = null)
    {
        sources ??= new TemplateSources();
        return TemplateBinder.Bind(TemplateExpander.Expand(SourceReader.Read(file, text), sources), sources: sources);
    }
}
