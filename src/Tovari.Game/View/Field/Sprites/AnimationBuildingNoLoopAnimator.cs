using Tovari.Engine;

namespace Tovari;

/// <summary>Plays an animation once and stays on its last frame.</summary>
public class AnimationBuildingNoLoopAnimator(AnimationBuildingData buildingAnimation, Action? finishAction)
{
    private float timer;

    /// <summary>Index of the current frame; after the end, the number of frames. Can be set to skip the first frames.</summary>
    public int CurrentIndex { get; set; }

    public int ActionTimeMs => buildingAnimation.ActionTimeMs;

    public bool IsNotEndAnimation() => CurrentIndex < buildingAnimation.Sequence.Count;

    /// <summary>Advances the animation by the time since the last frame of the game, and returns the pictures to show: one per direction.</summary>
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

    /// <summary>Returns the first frame without advancing the animation.</summary>
    public Sprite?[] GetFirstSprites() => buildingAnimation.Sequence[0].Parts;

    public void Reset() => (timer, CurrentIndex) = (0, 0);
}
