namespace Tovari.Engine;

/// <summary>
/// Lets templates set a member that isn't public, and lets copies of a live object take over a property that keeps its
/// value elsewhere than in a field of its own name.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateFieldAttribute : Attribute;
