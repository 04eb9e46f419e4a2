namespace Tovari.Engine;

public sealed record SourceAttribute(string Name, string Value, SourcePlace Place);
