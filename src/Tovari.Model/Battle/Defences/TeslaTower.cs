/*
 * Fires a bullet at the chosen target and deals the damage when the bullet arrives. The inherited
 * fire loop calls Fire, and the bullet's HitElemObservers lead to OnHit. The setup also has to
 * work in mid-battle, when attackers are already on the field.
 */
namespace Tovari;

/// <summary>Shoots lightning. Can appear during a battle, in place of a <see cref="TeslaTrap"/>.</summary>
public class TeslaTower : DefenceBuilding, FireObservable
{
    private const int FRAMES_BETWEEN_SEARCHES = 3;

    private static readonly FixedPoint LAUNCH_HEIGHT = FixedPoint.Create(5);
    private static readonly FixedPoint BULLET_SPEED = FixedPoint.CreateFromRaw(201);
    private static readonly bool[,] matrix = ParseRooms("000 010 000");

    public virtual ActionWrapper<IShell> FireObservers { get; set; } = new();

    public ActionWrapper OnInitializedBattleContext { get; set; } = new();

    public override MapType MapType => MapType.TeslaTower;

    public override bool? IsFlyingTarget => null;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_4_4;

    public override bool[,] GetMatrix() => matrix;

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        FireUntilDestroyed(FRAMES_BETWEEN_SEARCHES, Fire);
        OnInitializedBattleContext.Execute();
        // Attackers that were on the field before the tower appeared have to be added separately.
        // This comes after the observers have been told that the tower is ready.
        AddExistingUnitsToCache();
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (FireObservers, OnInitializedBattleContext) = (new(), new());
    }

    private void Fire(Unit target)
    {
        // The end point is two cells above the target's altitude.
        var trajectory = new Trajectory(target, this, GetCenterPosition().ToVector3dAppendY(LAUNCH_HEIGHT),
            target.Position.ToVector3dAppendY(target.FixedAltitude + FixedPoint.TWO));
        var bullet = new Bullet(Field, trajectory, BULLET_SPEED);
        bullet.HitElemObservers += OnHit;
        FireObservers.Execute(bullet);
        bullet.Launch();
    }

    /// <summary>Doesn't hit a unit that has changed to the defenders' side in the meantime.</summary>
    private void OnHit(FieldElement target)
    {
        // The unit may also have died while the bullet was in flight, so its state is checked on
        // arrival.
        if (target is { IsAlive: true, BattleSide: BattleSide.Attacker })
            Strike(target, AttackDamage);
    }
}
