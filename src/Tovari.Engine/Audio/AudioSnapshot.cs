namespace Tovari.Engine;

/// <summary>A set of volumes for groups. Groups that aren't in it return to 1.</summary>
public sealed record AudioSnapshot(string Name, IReadOnlyDictionary<AudioGroup, float> Volumes);
