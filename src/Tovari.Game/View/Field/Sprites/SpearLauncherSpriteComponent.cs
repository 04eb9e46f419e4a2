namespace Tovari;

/// <summary>
/// Three spears in a row, aimed by hand in one of 8 directions. They are drawn back slowly and wait so for the shot. Other
/// weapons of fixed aim, which don't shoot spears, show their first frame.
/// </summary>
public class SpearLauncherSpriteComponent : ShootingSpriteComponent
{
    private const int CHARGE_ANIM_INDEX = 3;
    private const int CHARGE_ANIMATION_SPAN = 12;
    private const int ChargeStart = 50;

    private SpearLauncher? spearLauncher;
    private bool isCharge;

    protected override bool CanRotation() => false;

    protected override int GetTextureNum(FixedPoint rad) => MapElement.GetDirectionNumber(rad) / 2;

    protected override int UpdateMaxRotationNum(int rotateNum) => rotateNum & Directions / 2 - 1;

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        spearLauncher = MapElement as SpearLauncher;
        if (spearLauncher == null)
            return;
        currentAnimation = animationBarrelSpriteData.Animation.Sequence[CHARGE_ANIM_INDEX].Parts;
        SetBarrelSprite(rotateNum);
        spearLauncher.StartChargeObservers += StartChargeAnimation;
        spearLauncher.StartMotionObservers += StartMotionAnimation;
    }

    protected override void UpdateInternal()
    {
        if (barrelSpriteAnimation is not { } animation || !animation.IsNotEndAnimation())
            return;
        var frame = animation.CurrentIndex;
        if (isCharge && (frame >= CHARGE_ANIM_INDEX || spearLauncher!.Count < ChargeStart + CHARGE_ANIMATION_SPAN * frame))
            return;
        currentAnimation = animation.GetSprites();
        UpdateSprite();
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        if (spearLauncher == null)
            return;
        spearLauncher.StartChargeObservers -= StartChargeAnimation;
        spearLauncher.StartMotionObservers -= StartMotionAnimation;
    }

    private void StartChargeAnimation()
    {
        Play();
        currentAnimation = FirstFrame;
        isCharge = true;
        UpdateSprite();
    }

    private void StartMotionAnimation()
    {
        if (barrelSpriteAnimation == null)
        {
            Play();
            barrelSpriteAnimation!.CurrentIndex = CHARGE_ANIM_INDEX;
        }
        isCharge = false;
    }
}
