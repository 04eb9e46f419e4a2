namespace Tovari;

/// <summary>
/// Shows a weapon that shoots three spears in one of 8 directions, which the player sets. The spears are drawn back slowly and held until the shot. A
/// <see cref="Railgun"/> uses this class, too, but only shows the first frame of its animation.
/// </summary>
public class SpearLauncherSpriteComponent : ShootingSpriteComponent
{
    /// <summary>Index of the frame in which the spears are drawn back completely.</summary>
    private const int CHARGE_ANIM_INDEX = 3;

    /// <summary>Time between two frames of the charge animation, in frames of the simulation.</summary>
    private const int CHARGE_ANIMATION_SPAN = 12;

    /// <summary>Frames from a shot to the start of the charge animation, as counted by <see cref="SpearLauncher.Count"/>.</summary>
    private const int ChargeStartCount = 50;

    private SpearLauncher? spearLauncher;
    private bool isCharge;

    protected override bool CanRotation() => false;

    protected override int GetTextureNum(FixedPoint rad) => MapElement.GetDirectionNumber(rad) / 2;

    protected override int UpdateMaxRotationNum(int rotateNum) => rotateNum & DirectionCount / 2 - 1;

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
        if (isCharge && (frame >= CHARGE_ANIM_INDEX || spearLauncher!.Count < ChargeStartCount + CHARGE_ANIMATION_SPAN * frame))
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
        currentAnimation = FirstFrameByDirection;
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
