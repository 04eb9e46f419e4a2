namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place)
{
    /// <summary>The part that the attribute was written on, if it isn't one of the part's parameters; otherwise null.</summary>
    public SourceElement? Part { get; init; }
}
