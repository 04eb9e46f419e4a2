namespace Tovari.Engine;

/// <summary>What moves on an object and its branch during a stretch of time, and which methods are called.</summary>
public sealed class AnimationClip
{
    /// <summary>No clip is shorter, so that even an empty state lasts one frame and then counts as played.</summary>
    private const float Shortest = 1 / 60f;

    internal AnimationClip(string name, List<ClipTrack> tracks, List<ClipCall> calls, float? length, bool loop)
    {
        (Name, Tracks, Loop) = (name, tracks, loop);
        Calls = [.. calls.OrderBy(c => c.Time)];
        var lastKey = tracks.SelectMany(t => t.Keys).Select(k => k.Time).Concat(Calls.Select(c => c.Time)).DefaultIfEmpty(0).Max();
        Length = Math.Max(length ?? lastKey, Shortest);
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    public bool Loop { get; }

    internal IReadOnlyList<ClipTrack> Tracks { get; }

    /// <summary>In the order of their times.</summary>
    internal IReadOnlyList<ClipCall> Calls { get; }
}
