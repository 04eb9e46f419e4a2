namespace Tovari.Engine;

/// <summary>
/// Marks a small class that templates and settings files fill in. Each copy of an object gets records of its own,
/// where objects of other classes are shared.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TemplateRecordAttribute : Attribute;
