/*
 * Starts a new animation whenever the mortar's motion starts and drops it for the first frame when
 * a target search begins, using handlers attached at initialization and detached on destruction.
 */
namespace Tovari;

/// <summary>Shows a large mortar. Its animation is reset whenever it searches for a target.</summary>
public class TovariMortarSpriteComponent : ShootingSpriteComponent
{
    private TovariMortar mortar = null!;

    protected override bool CanRotation() => true;

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        mortar = (TovariMortar)MapElement!;
        mortar.StartMotionObservers += Play;
        mortar.SearchTargetObservers += ResetAnimation;
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        if (mortar == null!)
            return;
        mortar.StartMotionObservers -= Play;
        mortar.SearchTargetObservers -= ResetAnimation;
    }

    private void ResetAnimation()
    {
        // With the animator gone, the next update can't overwrite the first frame.
        barrelSpriteAnimation = null;
        currentAnimation = FirstFrameByDirection;
        UpdateSprite();
    }
}
