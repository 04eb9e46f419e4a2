/*
 * Fires single-target missiles from above the building: the loop in DefenceBuilding picks a target
 * and passes it to Fire, which attaches the damage, informs FireObservers and launches.
 */
namespace Tovari;

/// <summary>Launches missiles, each of which follows a single unit.</summary>
public class AirDefenceMissile : DefenceBuilding, FireObservable
{
    private const int FRAMES_BETWEEN_SEARCHES = 2;

    private static readonly FixedPoint LAUNCH_HEIGHT = FixedPoint.Create(4);

    public virtual ActionWrapper<IShell> FireObservers { get; set; } = new();

    public override MapType MapType => MapType.AirDefenceMissile;

    /// <summary>
    /// Also passed to the CloseUnitsCache that supplies the targets, not only shown on screens.
    /// </summary>
    public override bool? IsFlyingTarget => true;

    public override VectorFixedPoint2 GetFirePosition() => GetCenterPosition() + VectorFixedPoint2.HALF;

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        FireUntilDestroyed(FRAMES_BETWEEN_SEARCHES, Fire);
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        FireObservers = new();
    }

    private void Fire(Unit target)
    {
        var missile = new Missile(Field, GetFirePosition().ToVector3dAppendY(LAUNCH_HEIGHT), target, MaxRange, this);
        // AttackDamage is read when the missile hits, so changes during the flight count.
        missile.HitElemObservers += hit => Strike(hit, AttackDamage);
        FireObservers.Execute(missile);
        missile.Launch();
    }
}
