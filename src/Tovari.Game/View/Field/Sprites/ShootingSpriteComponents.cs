/*
 * Draws weapons whose barrel shows one animation at a time. Observers of the model call handlers
 * such as Play, which create or reset an animator; updates then copy its frame into
 * currentAnimation, an array with one sprite per direction, and SetBarrelSprite picks the entry
 * for the current aim. The mortar drops its animator when it searches for a target, the ballista
 * spreads one run over two shots and adds a fire, and the spear launcher holds its run back by the
 * model's count. Handlers are attached after the base initialization and detached on destruction.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A turning weapon that plays one animation over all its parts when it shoots.</summary>
public abstract class ShootingSpriteComponent : RotatingSpriteComponent
{
    /// <summary>
    /// Null until the first Play. A null or ended animator leaves currentAnimation as it is.
    /// </summary>
    protected AnimationBuildingNoLoopAnimator? barrelSpriteAnimation;
    /// <summary>
    /// One frame, indexed by direction. It is kept apart from the animator, so the last frame stays
    /// on display after the end.
    /// </summary>
    protected Sprite?[] currentAnimation = [];

    protected override void InitializeMapElementConstants()
    {
        // Set before the base call, because SetBarrelSprite indexes this array and would throw on
        // the initial empty one.
        currentAnimation = FirstFrame;
        base.InitializeMapElementConstants();
    }

    protected override void UpdateInternal()
    {
        // A stopped element keeps its frame, because the animator isn't asked for sprites
        // meanwhile.
        if (barrelSpriteAnimation is { } animation && animation.IsNotEndAnimation() && !MapElement!.IsStopped)
            currentAnimation = animation.GetSprites();
        base.UpdateInternal();
    }

    protected override void SetBarrelSprite(int index) => barrelSpriteRenderer[0].Sprite = currentAnimation[index];

    /// <summary>
    /// Replaces a running animator, so the animation starts over. The null means that no action
    /// runs at its end.
    /// </summary>
    protected void Play() => barrelSpriteAnimation = new AnimationBuildingNoLoopAnimator(animationBarrelSpriteData.Animation, null);
}

/// <summary>A great mortar. It aims wherever it stands, and starts anew with each target.</summary>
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
        // Still null if the object is destroyed before its initialization.
        if (mortar == null!)
            return;
        mortar.StartMotionObservers -= Play;
        mortar.SearchTargetObservers -= ResetAnimation;
    }

    private void ResetAnimation()
    {
        // If the animator stayed, the next update could replace the first frame with one of the
        // running animation.
        barrelSpriteAnimation = null;
        currentAnimation = FirstFrame;
        UpdateSprite();
    }
}

/// <summary>Two shots make one animation.</summary>
public class BallistaSpriteComponent : ShootingSpriteComponent
{
    private const string FirePath = "Effects/Building/Ballista_Fire_a/Ballista_Fire_a.prefab";

    /// <summary>From the middle of the bow to the tip of its bolt, in units of the world.</summary>
    private const float BoltLength = 3.7f;

    /// <summary>Above the tower's platform.</summary>
    private const float BoltHeight = 1.75f;

    private Ballista ballista = null!;
    private SceneObject? fireFx;
    /// <summary>
    /// 1 after the first shot of a run, while a second one may still belong to it; otherwise 0.
    /// </summary>
    private int animationShotCount;

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        ballista = (Ballista)MapElement!;
        ballista.StartMotionObservers += StartMotionAnimation;
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        // Can run before the null check, because it uses ballista only if a fire exists, and
        // FixState needs ballista to create one.
        ReleaseFire();
        if (ballista != null!)
            ballista.StartMotionObservers -= StartMotionAnimation;
    }

    protected override void UpdateInternal()
    {
        base.UpdateInternal();
        FixState();
    }

    protected override void SetBarrelSprite(int index)
    {
        base.SetBarrelSprite(index);
        if (fireFx.Exists())
            fireFx!.Transform.Position = GetMuzzle(index);
    }

    /// <summary>Its bolts burn while they wait; the ones that fly have a fire of their own.</summary>
    private void FixState()
    {
        // A missing animator counts as rest, because null != true, so the fire also burns before
        // the first shot. It goes out during a run.
        var burns = ballista.Mode == BallistaMode.Fire && ballista.IsCompleted() && barrelSpriteAnimation?.IsNotEndAnimation() != true;
        // Acts only on a change. If no effect could be created, fireFx stays null and the next
        // update tries again.
        if (burns == fireFx.Exists())
            return;
        if (!burns)
        {
            ReleaseFire();
            return;
        }
        fireFx = EffectCreaterManager.Instance?.BuildingEffectCreater.CreateToggleEffect(Transform, ballista, FirePath, Vector3.Zero);
        // SetBarrelSprite moves only a fire that exists already, so a new one has to be placed
        // here.
        if (fireFx != null)
            fireFx.Transform.Position = GetMuzzle(IsPeaceful ? rotateNum : GetTextureNum(ballista.Angle));
    }

    private Vector3 GetMuzzle(int index)
    {
        // SinCos returns the sine first, so z gets the sine and x the cosine. Index 0 gives the
        // offset (-3.7, 1.75, 0), and a quarter of Directions gives (0, 1.75, -3.7).
        var (z, x) = MathF.SinCos(index * MathF.Tau / Directions);
        return barrelSpriteRenderer[0].Transform.Position + new Vector3(-x * BoltLength, BoltHeight, -z * BoltLength);
    }

    private void ReleaseFire()
    {
        if (fireFx.Exists())
            EffectCreaterManager.Instance?.BuildingEffectCreater.RemoveEffect(ballista, FirePath, fireFx);
        fireFx = null;
    }

    private void StartMotionAnimation()
    {
        // The first shot plays and leaves the count at 1. The second, during the run, only sets it
        // to 0, and the third resets the animation. If the run ends before the second shot, that
        // shot starts a new run as its first.
        if (barrelSpriteAnimation == null)
            Play();
        else if (animationShotCount == 0 || !barrelSpriteAnimation.IsNotEndAnimation())
        {
            barrelSpriteAnimation.Reset();
            animationShotCount = 0;
        }
        animationShotCount = 1 - animationShotCount;
    }
}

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

    /// <summary>
    /// Two neighbouring direction numbers share a picture: 6 and 7 both give 3.
    /// </summary>
    protected override int GetTextureNum(FixedPoint rad) => MapElement.GetDirectionNumber(rad) / 2;

    /// <summary>
    /// The &amp; binds last, so the mask is Directions / 2 - 1. With 8 pictures it is 7, and 8
    /// wraps to 0. This needs Directions / 2 to be a power of two.
    /// </summary>
    protected override int UpdateMaxRotationNum(int rotateNum) => rotateNum & Directions / 2 - 1;

    protected override void InitializeMapElementConstants()
    {
        base.InitializeMapElementConstants();
        spearLauncher = MapElement as SpearLauncher;
        if (spearLauncher == null)
            return;
        // Replaces the first frame set by the base class, so a launcher appears with its spears
        // drawn back.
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
        // While charging, indexes 0, 1 and 2 wait for a Count of 50, 62 and 74. From index 3 on,
        // the frame is held until the shot clears isCharge.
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
        // A shot with no animator yet skips the drawing back and starts at the drawn frame.
        if (barrelSpriteAnimation == null)
        {
            Play();
            barrelSpriteAnimation!.CurrentIndex = CHARGE_ANIM_INDEX;
        }
        // Lifts the wait in UpdateInternal, so the held animation runs on.
        isCharge = false;
    }
}
