using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a tower with one or more archers or barrels, which shoot in turn and are drawn in 8 directions.</summary>
public class TovariCannonSpriteComponent : RotatingSpriteComponent
{
    /// <summary>The animation while there is no target; null to show the first frame of the shooting animation.</summary>
    [TemplateField] private AnimationBuildingSpriteData? animationBarrelSpriteDataForBuildMode;

    private AnimationBuildingLoopAnimator? waitBarrelSpriteAnimation;
    private Sprite?[] currentWaitAnimation = [];
    private Barrel[] barrels = [];
    private Cannon cannon = null!;
    private int currentBarrel;

    /// <summary>Index of the barrel whose animation starts next.</summary>
    private int nextBarrel;

    /// <summary>World position of the barrel that fires the next shot.</summary>
    public Vector3 CurrentBarrelPositon => barrelSpriteRenderer[currentBarrel].Transform.Position;

    /// <summary>Returns <see cref="CurrentBarrelPositon"/>, and makes the next barrel the current one.</summary>
    public Vector3 CalculateCurrentBarrelPosition()
    {
        var position = CurrentBarrelPositon;
        currentBarrel = (currentBarrel + 1) % barrelSpriteRenderer.Count;
        return position;
    }

    protected override int GetTextureNum(FixedPoint rad) => MapElement.GetDirectionNumber(rad) / 2;

    protected override int UpdateMaxRotationNum(int rotateNum) => rotateNum & DirectionCount / 2 - 1;

    protected override void InitializeMapElementConstants()
    {
        cannon = (Cannon)MapElement!;
        barrels = [.. barrelSpriteRenderer.Select(_ => new Barrel { Frame = FirstFrameByDirection })];
        var idleAnimation = (animationBarrelSpriteDataForBuildMode ?? animationBarrelSpriteData).Animation;
        currentWaitAnimation = idleAnimation.Sequence[0].Parts;
        if (animationBarrelSpriteDataForBuildMode != null)
            waitBarrelSpriteAnimation = new AnimationBuildingLoopAnimator(idleAnimation);
        base.InitializeMapElementConstants();
        cannon.StartMotionObservers += StartAnimation;
    }

    protected override void UpdateInternal()
    {
        foreach (var barrel in barrels)
        {
            if (barrel.Animation is not { } animation || barrel.StartTime > Time.Now)
                continue;
            var frame = animation.GetSprites();
            // When the animation has ended, it has already removed itself and set the first frame again.
            if (barrel.Animation != null)
                barrel.Frame = frame;
        }
        if (waitBarrelSpriteAnimation is { } wait)
            currentWaitAnimation = wait.GetSprites();
        // Needed even while the barrels don't rotate, to show the next frame of their animation.
        SetBarrelSprite(IsPeaceful ? rotateNum : GetTextureNum(cannon.Angle));
    }

    protected override void SetBarrelSprite(int index)
    {
        var isResting = IsPeaceful || !cannon.IsExistTargetInRange();
        for (var i = 0; i < barrels.Length; i++)
            barrelSpriteRenderer[i].Sprite = (isResting ? currentWaitAnimation : barrels[i].Frame)[index];
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        if (cannon != null!)
            cannon.StartMotionObservers -= StartAnimation;
    }

    /// <summary>Starts the animation of the next barrel, delayed so that the barrel fires when the model creates the shot.</summary>
    private void StartAnimation()
    {
        var barrel = barrels[nextBarrel];
        // currentBarrel may be out of date, because not every animation leads to a shot: the target may die before.
        currentBarrel = nextBarrel;
        nextBarrel = (nextBarrel + 1) % barrels.Length;
        var data = animationBarrelSpriteData.Animation;
        barrel.Animation = new AnimationBuildingNoLoopAnimator(data, () =>
        {
            (barrel.Frame, barrel.Animation) = (FirstFrameByDirection, null);
            waitBarrelSpriteAnimation?.Reset();
        });
        barrel.StartTime = Time.Now + cannon.FireWaitFrame * Time.FixedDelta - data.ActionTimeMs / 1000f;
    }

    private class Barrel
    {
        public Sprite?[] Frame { get; set; } = [];

        public AnimationBuildingNoLoopAnimator? Animation { get; set; }

        public float StartTime { get; set; }
    }
}
