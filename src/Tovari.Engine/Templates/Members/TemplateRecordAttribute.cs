namespace Tovari.Engine;

/// <summary>
/// Marks a class whose fields can be set in templates and other content files. Each copy of a scene object gets its own records, while data of
/// most other classes is shared with the original.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TemplateRecordAttribute : Attribute;
