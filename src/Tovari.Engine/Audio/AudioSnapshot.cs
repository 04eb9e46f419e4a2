namespace Tovari.Engine;

/// <summary>Volumes of groups that belong together; groups that it doesn't name return to 1.</summary>
public sealed record AudioSnapshot(string Name, IReadOnlyDictionary<AudioGroup, float> Volumes);
