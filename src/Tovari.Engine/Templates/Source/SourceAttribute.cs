namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place)
{
    /// <summary>The part on which it was written without being one of its parameters.</summary>
    public SourceElement? Part { get; init; }
}
