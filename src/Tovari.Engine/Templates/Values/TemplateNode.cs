namespace Tovari.Engine;

/// <summary>An object or component of a template. References inside the template can point to it.</summary>
internal abstract class TemplateNode
{
    /// <summary>Index among all objects and components of the template, set by <see cref="TemplateObject.AssignIndices"/>.</summary>
    public int Index { get; protected set; }
}
