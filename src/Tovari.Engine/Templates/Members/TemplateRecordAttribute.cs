namespace Tovari.Engine;

/// <summary>
/// Marks a small class whose fields are set by templates and settings files. Each copy of an object gets its own records, while objects of
/// other classes are shared.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TemplateRecordAttribute : Attribute;
