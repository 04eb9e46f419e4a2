namespace Tovari;

/// <summary>A large mortar. Its animation starts again with each target.</summary>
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
        barrelSpriteAnimation = null;
        currentAnimation = FirstFrame;
        UpdateSprite();
    }
}
