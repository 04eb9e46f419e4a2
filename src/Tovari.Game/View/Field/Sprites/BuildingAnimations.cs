using Tovari.Engine;

namespace Tovari;

/// <summary>The frames of an animated picture of a building. Each frame has one picture per direction.</summary>
public class AnimationBuildingData
{
    private readonly List<Frame> sequence = [];

    public IReadOnlyList<Frame> Sequence => sequence;

    public int TotalTimeMs { get; private set; }

    /// <summary>Time from the start of the animation to the shot, in milliseconds.</summary>
    public int ActionTimeMs { get; private set; }

    public void Add(int timeMs, Sprite?[] parts)
    {
        sequence.Add(new Frame(timeMs, parts));
        TotalTimeMs += timeMs;
    }

    public void SetActionTimeMs(int timeMs) => ActionTimeMs = timeMs;

    public Sprite? GetParts(int direction, int anim) => sequence[anim].Parts[direction];

    public Sprite?[] GetPartsByTimeMs(int timeMs)
        => sequence is [var only] ? only.Parts : sequence[FrameTimes.Find(sequence, static frame => frame.TimeMs, timeMs, TotalTimeMs)].Parts;

    /// <param name="Parts">One picture per direction.</param>
    public readonly record struct Frame(int TimeMs, Sprite?[] Parts);
}

internal static class FrameTimes
{
    /// <summary>Returns the index of the frame that a repeating animation shows after the given time.</summary>
    public static int Find<T>(IReadOnlyList<T> frames, Func<T, int> getTime, int timeMs, int totalMs)
    {
        var remainingMs = timeMs % totalMs;
        for (var i = 0; i < frames.Count; i++)
        {
            remainingMs -= getTime(frames[i]);
            if (remainingMs < 1)
                return i;
        }
        // Only reached if the frames together last less than totalMs.
        throw new InvalidOperationException("Bug");
    }
}

/// <summary>Plays an animation in a loop.</summary>
public class AnimationBuildingLoopAnimator(AnimationBuildingData buildingAnimation)
{
    private int timer;

    /// <summary>Advances the animation by <see cref="Time.Delta"/>, and returns the pictures to show: one per direction.</summary>
    public Sprite?[] GetSprites()
    {
        if (buildingAnimation.Sequence.Count > 1)
            timer += (int)(Time.Delta * 1000);
        return buildingAnimation.GetPartsByTimeMs(timer);
    }

    /// <summary>Returns the pictures of a frame by its number, without advancing the animation.</summary>
    public Sprite?[] GetRawSprites(int num) => buildingAnimation.Sequence[num].Parts;

    public Sprite? GetRawSprites(int num, int index) => GetRawSprites(num)[index];

    public Sprite? GetRawSprite(int num) => GetRawSprites(num, 0);

    public void Reset() => timer = 0;
}
