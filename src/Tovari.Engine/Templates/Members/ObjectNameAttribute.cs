namespace Tovari.Engine;

/// <summary>Marks a text that names an object of a template, so that a wrong name is found while content is built.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class ObjectNameAttribute : Attribute;
