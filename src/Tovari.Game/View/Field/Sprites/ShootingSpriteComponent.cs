/*
 * Keeps the current frame's pictures, one per direction, in currentAnimation. Play starts a shot,
 * UpdateInternal advances it, and SetBarrelSprite picks the picture for the direction that the
 * base class passes.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a rotating weapon with a single barrel. Subclasses start the animation of a shot with <see cref="Play"/>.</summary>
public abstract class ShootingSpriteComponent : RotatingSpriteComponent
{
    protected AnimationBuildingNoLoopAnimator? barrelSpriteAnimation;
    protected Sprite?[] currentAnimation = [];

    protected override void InitializeMapElementConstants()
    {
        // Set first, because the base method already calls SetBarrelSprite, which would index an
        // empty array.
        currentAnimation = FirstFrameByDirection;
        base.InitializeMapElementConstants();
    }

    protected override void UpdateInternal()
    {
        // After the end, or while the building is stopped, the last pictures stay.
        if (barrelSpriteAnimation is { } animation && animation.IsNotEndAnimation() && !MapElement!.IsStopped)
            currentAnimation = animation.GetSprites();
        base.UpdateInternal();
    }

    protected override void SetBarrelSprite(int index) => barrelSpriteRenderer[0].Sprite = currentAnimation[index];

    protected void Play() => barrelSpriteAnimation = new AnimationBuildingNoLoopAnimator(animationBarrelSpriteData.Animation, null);
}
