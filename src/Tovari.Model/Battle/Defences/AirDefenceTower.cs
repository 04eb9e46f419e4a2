/*
 * Sends out a cone towards the locked target at each shot and strikes the units it covers at each
 * tick. The fire loop of the base class calls Fire, which creates the cone; from then on the
 * cone's own scheduler task drives OnHit. The cone is kept in currentBullet so that OnDestroy can
 * end it together with the tower.
 */
namespace Tovari;

/// <summary>Damages all attackers in a sector in the direction of its target, whether they fly or not.</summary>
public class AirDefenceTower : DefenceBuilding
{
    private const int DAMAGE_TICKS = 4;
    private const int FRAMES_PER_TICK = 30;
    private const int STARTUP_FRAMES = 15;
    private const int FRAMES_BETWEEN_SEARCHES = 2;

    // From this level on, the tower's body covers 4 × 4 cells instead of 3 × 2.
    private const int FIRST_LARGE_LEVEL = 6;

    /// <summary>
    /// This is 40 degrees, so the cone reaches 20 degrees to either side of its direction.
    /// </summary>
    private static readonly FixedPoint AOE_ANGLE = FixedPoint.PI * 2 / 9;
    private static readonly FixedPoint ALTITUDE = FixedPoint.Create(15);
    private static readonly bool[,] roomsUnderLv6 = ParseRooms("111111 100011 100011 111111 111111 111111");

    private ConeAreaOfEffect? currentBullet;

    public ActionWrapper<ConeAreaOfEffect> FireObservers { get; set; } = new();

    public override MapType MapType => MapType.AirDefenceTower;

    public override bool? IsFlyingTarget => null;

    protected override DamageType DamageType => DamageType.Multi;

    public override bool[,] GetRoomsInternal() => Level < FIRST_LARGE_LEVEL ? roomsUnderLv6 : Rooms.COMMON_6_6;

    /// <summary>
    /// A shot can hit the same unit once per tick, so a damage of 10 is shown as if each shot did
    /// 40.
    /// </summary>
    public override int GetDisplayAttackDamage(int damage, int fireSpanFrame) =>
        base.GetDisplayAttackDamage(damage * DAMAGE_TICKS, fireSpanFrame);

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        DestroyObservers += OnDestroy;
        FireUntilDestroyed(FRAMES_BETWEEN_SEARCHES, Fire);
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        FireObservers = new();
    }

    private void Fire(Unit target)
    {
        // Direction and flying flag are taken from the target now; the cone doesn't follow it
        // afterwards.
        currentBullet = new ConeAreaOfEffect(Field, GetCenterPosition().ToVector3dAppendY(ALTITUDE), target.Position,
            DAMAGE_TICKS, FRAMES_PER_TICK, AOE_ANGLE, MaxRange, target.IsFlying, STARTUP_FRAMES);
        currentBullet.HitObservers += OnHit;
        currentBullet.DestroyObservers += () => currentBullet = null;
        FireObservers.Execute(currentBullet);
    }

    /// <summary>
    /// Coverage and AttackDamage are read anew at each tick, so a unit can leave the cone between
    /// two hits.
    /// </summary>
    private void OnHit(IAreaOfEffect projectile)
    {
        // Copied because destroyed units are removed from the list.
        foreach (var unit in projectile.GetHitUnits(Field.Units[BattleSide.Attacker]).ToList())
            Strike(unit, AttackDamage);
    }

    private void OnDestroy()
    {
        DestroyObservers -= OnDestroy;
        currentBullet?.Destroy();
    }
}
