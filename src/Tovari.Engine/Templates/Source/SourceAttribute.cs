namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place)
{
    /// <summary>If the attribute was written where a part is used, and isn't one of the part's parameters: the part. Otherwise null.</summary>
    public SourceElement? Part { get; init; }
}
