namespace Tovari.Engine;

/// <summary>Marks a text that names a sorting layer, so that a wrong name is found while content is built.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class SortingLayerAttribute : Attribute;
