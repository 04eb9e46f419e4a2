namespace Tovari.Engine;

/// <summary>
/// Marks a small class whose fields are set by templates and settings files. Each copy of a scene object gets its own records, while data of most
/// other classes is shared with the original.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TemplateRecordAttribute : Attribute;
