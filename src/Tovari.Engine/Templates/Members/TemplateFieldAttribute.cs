namespace Tovari.Engine;

/// <summary>
/// Lets templates set a member that isn't public. On a property whose value isn't stored in a field of the same name, it also makes copies of a scene
/// object include the value.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateFieldAttribute : Attribute;
