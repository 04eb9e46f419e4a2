namespace Tovari.Engine;

/// <summary>What references inside a template can point to.</summary>
internal abstract class TemplatePart
{
    /// <summary>The place among all that is made together, see <see cref="TemplateObject.Number"/>.</summary>
    public int Index { get; protected set; }
}
