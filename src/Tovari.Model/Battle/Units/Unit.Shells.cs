namespace Tovari;

/// <summary>Creates the unit's projectiles: one when the unit prepares an attack, and another one that it fires.</summary>
public partial class Unit
{
    private static readonly FixedPoint DEFAULT_MAX_SHELL_HEIGHT = FixedPoint.Create(10);
    private static readonly FixedPoint CATAPULT_GRAVITY = FixedPoint.CreateFromRaw(10);

    /// <summary>Distance between the shooter and the start of the trajectory.</summary>
    private static readonly FixedPoint FIRE_DISTANCE = FixedPoint.CreateFromRaw(70);

    private static readonly FixedPoint RIDER_FIRE_DISTANCE = FixedPoint.CreateFromRaw(170);

    private IShell? shellToFire;
    private FixedPoint shellMaxHeight;

    public void ChangeShellMaxHeight(FixedPoint height) => shellMaxHeight = height;

    public void ResetShellMaxHeight() =>
        shellMaxHeight = type.Branch == CardBranch.Catapult ? TovariMortar.SHELL_MAX_HEIGHT : DEFAULT_MAX_SHELL_HEIGHT;

    /// <summary>
    /// Returns the prepared projectile, or a new one if there is none or <paramref name="forceUpdate"/> is true. Each new one that isn't aimed at a
    /// unit takes random numbers from the battle's generator, so additional calls change the battle.
    /// </summary>
    public IShell? GetNewShell(FieldElement? target, bool forceUpdate)
    {
        if (shellToFire != null && !forceUpdate)
            return shellToFire;
        if (MaxRange <= 0 || type.ProjectileType == CardProjectileType.None || target == null)
            return shellToFire = null;

        var aim = GetNearestAttackablePosition(target);
        if (target is not Unit)
            aim = Scatter(aim, type.ProjectileType == CardProjectileType.Shell ? FixedPoint.ONE : FixedPoint.HALF);
        return shellToFire = type.ProjectileType == CardProjectileType.Shell ? CreateShell(target, aim) : CreateBullet(target, aim);
    }

    public void LaunchShell()
    {
        if (shellToFire == null)
            return;
        shellToFire.Launch();
        if (!shellToFire.MuteSE)
            PlayShellLaunchSEObservers?.Invoke();
        shellToFire = null;
    }

    private static VectorFixedPoint2 Scatter(VectorFixedPoint2 aim, FixedPoint radius)
    {
        var angle = FixedPoint.CreateFromRaw(RandomUtils.Range(0, FixedPoint.TWO_PI.GetRaw()));
        var distance = FixedPoint.CreateFromRaw(RandomUtils.Range(-radius.GetRaw(), radius.GetRaw()));
        return new(aim.x + distance * FixedPoint.Cos(angle), aim.y + distance * FixedPoint.Sin(angle));
    }

    private Shell CreateShell(FieldElement target, VectorFixedPoint2 aim)
    {
        var targetHeight = target is Unit ? target.FixedAltitude + 1 : FixedPoint.ONE;
        if (type.Branch == CardBranch.Catapult)
        {
            return new(Field, CenterPosition3d, aim, targetHeight, shellMaxHeight, FixedPoint.ZERO, FixedPoint.ZERO, CATAPULT_GRAVITY,
                this, target, muteSE: shellMaxHeight != TovariMortar.SHELL_MAX_HEIGHT);
        }
        var fireDistance = type.Branch == CardBranch.ArcheryCavalry ? RIDER_FIRE_DISTANCE : FIRE_DISTANCE;
        return new(Field, CenterPosition3d, aim, targetHeight, shellMaxHeight, FixedPoint.HALF, fireDistance, FixedPoint.ZERO,
            this, target, muteSE: false);
    }

    private Bullet CreateBullet(FieldElement target, VectorFixedPoint2 aim)
    {
        var from = Position3d;
        if (!IsFlying)
            from.y += 2;
        return new(Field, new Trajectory(target, this, from, aim.ToVector3dAppendY(target.FixedAltitude + 2)), FixedPoint.HALF);
    }

    private void DoShellHitObservers(IShell shell) => ShellHitEffectObservers.Execute(shell.OwnerElement!, shell.TargetElement!);
}
