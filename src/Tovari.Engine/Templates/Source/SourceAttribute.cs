namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place)
{
    /// <summary>If the attribute was passed to a template part that has no such parameter: the part. Otherwise null.</summary>
    public SourceElement? Part { get; init; }
}
