namespace Tovari.Engine;

/// <summary>Changes fields of an object and its descendants over time, and calls methods at certain times.</summary>
public sealed class AnimationClip
{
    /// <summary>Minimum length in seconds: one frame at 60 frames per second. It can't be 0, because times are divided by the length.</summary>
    private const float MinLength = 1 / 60f;

    internal AnimationClip(string name, List<ClipTrack> tracks, List<ClipCall> calls, float? length, bool loop)
    {
        (Name, Tracks, Loop) = (name, tracks, loop);
        Calls = [.. calls.OrderBy(c => c.Time)];
        var lastKey = tracks.SelectMany(t => t.Keys).Select(k => k.Time).Concat(Calls.Select(c => c.Time)).DefaultIfEmpty(0).Max();
        Length = Math.Max(length ?? lastKey, MinLength);
    }

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    public bool Loop { get; }

    internal IReadOnlyList<ClipTrack> Tracks { get; }

    /// <summary>Sorted by time.</summary>
    internal IReadOnlyList<ClipCall> Calls { get; }
}
