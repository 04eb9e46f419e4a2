namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place)
{
    /// <summary>
    /// The template part to which the attribute was passed, if the part has no such parameter; otherwise null. Only used in error messages.
    /// </summary>
    public SourceElement? Part { get; init; }
}
