using Tovari.Engine;

namespace Tovari;

/// <summary>The frames of something that moves on a building, in play order, each with a picture for every direction.</summary>
public class AnimationBuildingData
{
    private readonly List<Frame> sequence = [];

    public IReadOnlyList<Frame> Sequence => sequence;

    public int TotalTimeMs { get; private set; }

    /// <summary>When the shot leaves the barrel, from the beginning.</summary>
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

    /// <param name="Parts">One picture a direction.</param>
    public readonly record struct Frame(int TimeMs, Sprite?[] Parts);
}

/// <summary>
/// The frames in an atlas, named "name_direction_frame" with two digits for the direction. A frame that wasn't drawn shows
/// the first one.
/// </summary>
[TemplateRecord]
public sealed class AnimationBuildingSpriteData
{
    private AnimationBuildingData? animation;

    public SpriteAtlas Atlas { get; set; } = null!;

    public string Name { get; set; } = "";

    public int Directions { get; set; } = 1;

    /// <summary>The milliseconds of each frame.</summary>
    public List<int> Times { get; set; } = [];

    public int ActionTimeMs { get; set; }

    public AnimationBuildingData Animation => animation ??= Build();

    private AnimationBuildingData Build()
    {
        var built = new AnimationBuildingData();
        built.SetActionTimeMs(ActionTimeMs);
        for (var frame = 0; frame < Times.Count; frame++)
            built.Add(Times[frame], [.. Enumerable.Range(0, Directions).Select(direction => Find(direction, frame) ?? Find(direction, 0))]);
        return built;
    }

    private Sprite? Find(int direction, int frame) => Atlas.Find($"{Name}_{direction:00}_{frame}");
}

/// <summary>Finds the frame that shows at a time.</summary>
internal static class FrameTimes
{
    /// <summary>Times wrap around; one on the edge between two frames belongs to the earlier one.</summary>
    public static int Find<T>(IReadOnlyList<T> frames, Func<T, int> getTime, int timeMs, int totalMs)
    {
        var rest = timeMs % totalMs;
        for (var i = 0; i < frames.Count; i++)
        {
            rest -= getTime(frames[i]);
            if (rest < 1)
                return i;
        }
        throw new InvalidOperationException("Bug");
    }
}

/// <summary>Plays an animation over and over.</summary>
public class AnimationBuildingLoopAnimator(AnimationBuildingData buildingAnimation)
{
    private int timer;

    /// <summary>Moves on by this frame's time.</summary>
    public Sprite?[] GetSprites()
    {
        if (buildingAnimation.Sequence.Count > 1)
            timer += (int)(Time.Delta * 1000);
        return buildingAnimation.GetPartsByTimeMs(timer);
    }

    /// <summary>A frame by its number; the time stands still.</summary>
    public Sprite?[] GetRawSprites(int num) => buildingAnimation.Sequence[num].Parts;

    public Sprite? GetRawSprites(int num, int index) => GetRawSprites(num)[index];

    public Sprite? GetRawSprite(int num) => GetRawSprites(num, 0);

    public void Reset() => timer = 0;
}

/// <summary>Plays an animation once, and stays on its last frame.</summary>
public class AnimationBuildingNoLoopAnimator(AnimationBuildingData buildingAnimation, Action? finishAction)
{
    private float timer;

    /// <summary>Set it to begin in the middle.</summary>
    public int CurrentIndex { get; set; }

    public int ActionTimeMs => buildingAnimation.ActionTimeMs;

    public bool IsNotEndAnimation() => CurrentIndex < buildingAnimation.Sequence.Count;

    /// <summary>Moves on by this frame's time.</summary>
    public Sprite?[] GetSprites()
    {
        var frames = buildingAnimation.Sequence;
        timer += Time.Delta * 1000;
        while (CurrentIndex < frames.Count && timer >= frames[CurrentIndex].TimeMs)
            timer -= frames[CurrentIndex++].TimeMs;
        if (CurrentIndex >= frames.Count && finishAction is { } finish)
        {
            finishAction = null;
            finish();
        }
        return frames[Math.Min(CurrentIndex, frames.Count - 1)].Parts;
    }

    public Sprite? GetSprite() => GetSprites()[0];

    /// <summary>The first frame; the time stands still.</summary>
    public Sprite?[] GetFirstSprites() => buildingAnimation.Sequence[0].Parts;

    public void Reset() => (timer, CurrentIndex) = (0, 0);
}
