using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a ballista and, in fire mode, the fire on its bolt.</summary>
public class BallistaSpriteComponent : ShootingSpriteComponent
{
    private const string FireEffectPath = "Effects/Building/Ballista_Fire_a/Ballista_Fire_a.prefab";

    /// <summary>Distance from the centre of the bow to the tip of the bolt, in world units.</summary>
    private const float BoltLength = 3.7f;

    /// <summary>Height of the bolt above the tower's platform, in world units.</summary>
    private const float BoltHeight = 1.75f;

    private Ballista ballista = null!;
    private SceneObject? fireFx;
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
        RemoveFireEffect();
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
            fireFx!.Transform.Position = GetBoltTipPosition(index);
    }

    /// <summary>Shows fire at the tip of the bolt in fire mode, except during a shot's animation. Bolts in flight have their own effect.</summary>
    private void FixState()
    {
        var isBurning = ballista.Mode == BallistaMode.Fire && ballista.IsCompleted() && barrelSpriteAnimation?.IsNotEndAnimation() != true;
        if (isBurning == fireFx.Exists())
            return;
        if (!isBurning)
        {
            RemoveFireEffect();
            return;
        }
        fireFx = EffectCreaterManager.Instance?.BuildingEffectCreater.CreateToggleEffect(Transform, ballista, FireEffectPath, Vector3.Zero);
        if (fireFx != null)
            fireFx.Transform.Position = GetBoltTipPosition(IsPeaceful ? rotateNum : GetTextureNum(ballista.Angle));
    }

    private Vector3 GetBoltTipPosition(int index)
    {
        var (z, x) = MathF.SinCos(index * MathF.Tau / DirectionCount);
        return barrelSpriteRenderer[0].Transform.Position + new Vector3(-x * BoltLength, BoltHeight, -z * BoltLength);
    }

    private void RemoveFireEffect()
    {
        if (fireFx.Exists())
            EffectCreaterManager.Instance?.BuildingEffectCreater.RemoveEffect(ballista, FireEffectPath, fireFx);
        fireFx = null;
    }

    /// <summary>Starts the animation of a shot. While it is still running, only every second shot restarts it.</summary>
    private void StartMotionAnimation()
    {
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
