/*
 * Replaces the beam logic of Railgun with a cycle of reload, throwing motion and shot, while the
 * direction and the registration of the frame update stay inherited. LogicUpdate counts frames up
 * to FireSpanFrame, waits for an attacker in line, runs a short motion and calls Attack, which
 * launches the spears and restarts the cycle. Damage comes later, when a spear touches a unit and
 * OnDamage runs.
 */
namespace Tovari;

/// <summary>Throws three poisoned spears side by side. Doesn't aim: the player turns the weapon.</summary>
public class SpearLauncher : Railgun, FireObservable
{
    private const int MOTION_TIME = 5;

    /// <summary>Frames between a shot and the start of the charging animation.</summary>
    private const int CHARGE_TIME = 50;

    /// <summary>
    /// Only used for the displayed damage. It has to match the number of start points in
    /// srcPosition3ds.
    /// </summary>
    private const int FIRE_COUNT = 3;
    private const int POISON_TICKS = 181;
    private const int CRITICAL_DAMAGE_RATIO = 2;
    private const int CRITICAL_POISON_DAMAGE_RATIO = 8;

    private static readonly FixedPoint ARROW_SPEED = FixedPoint.Create(48) / 50;

    /// <summary>Distance from the middle spear to the others, in cells.</summary>
    private static readonly FixedPoint FIRE_POINT_DISTANCE = FixedPoint.TWO;

    private VectorFixedPoint3[] srcPosition3ds = [];
    private int motionCount;
    private bool isMotion;
    private bool isChargeMotion;

    public ActionWrapper StartChargeObservers { get; set; } = new();

    public ActionWrapper StartMotionObservers { get; set; } = new();

    /// <summary>Raised for each spear, and with null after the last one.</summary>
    public virtual ActionWrapper<IShell?> FireObservers { get; set; } = new();

    /// <summary>
    /// Both properties share one wrapper, so a handler added through the interface also gets the
    /// null after the last spear.
    /// </summary>
    ActionWrapper<IShell> FireObservable.FireObservers { get => FireObservers!; set => FireObservers = value!; }

    public SpearLauncherMaster? SpearLauncherMaster { get; private set; }

    public int Count => count;

    public int ChargeTime => FireSpanFrame;

    public override MapType MapType => MapType.SpearLauncher;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.SpearLauncherMaster;

    /// <summary>Each spear hits at most one unit.</summary>
    protected override DamageType DamageType => DamageType.Single;

    private FixedPoint Cos => FixedPoint.CreateFromRaw(cos);

    private FixedPoint Sin => FixedPoint.CreateFromRaw(sin);

    /// <summary>
    /// The motion's first frame is the one in which the reload ends, so it adds only MOTION_TIME -
    /// 1 frames. With a span of 100, a full cycle takes 104 frames.
    /// </summary>
    public override int GetDisplayAttackDamage(int damage, int fireSpanFrame) =>
        damage * FIRE_COUNT * Scheduler.FIXED_FPS / (fireSpanFrame + MOTION_TIME - 1);

    public override void InitializeBattleContext()
    {
        (motionCount, isMotion, isChargeMotion) = (0, false, false);
        // A vector at right angles to the direction, which must be set by now. Facing along the x
        // axis, cos is 1 and sin is 0, so side is (0, 0, -2) and the spears start at z offsets of
        // -2, 0 and 2.
        var side = new VectorFixedPoint3(Sin * FIRE_POINT_DISTANCE, FixedPoint.ZERO, -Cos * FIRE_POINT_DISTANCE);
        srcPosition3ds = [CenterPosition3d + side, CenterPosition3d, CenterPosition3d - side];
        // The base sets count to FireSpanFrame, so the first throw needs no reload.
        base.InitializeBattleContext();
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        var master = SpearLauncherMaster;
        GetSpecializedMaster(ref master);
        SpearLauncherMaster = master;
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (StartChargeObservers, StartMotionObservers, FireObservers) = (new(), new(), new());
    }

    protected override void LogicUpdate()
    {
        if (!IsAlive || IsStopped)
            return;
        if (++count < FireSpanFrame)
        {
            // The flag lets this happen once per shot. With a FireSpanFrame of 50 or less, the
            // charging animation isn't announced.
            if (count >= CHARGE_TIME && !isChargeMotion)
            {
                isChargeMotion = true;
                StartChargeObservers.Execute();
            }
        }
        else if (!isMotion && IsExistTarget())
        {
            isMotion = true;
            StartMotionObservers.Execute();
        }
        // No target is checked from here on: the spears are thrown even if the attacker has left
        // the line.
        if (isMotion && ++motionCount >= MOTION_TIME)
            Attack();
    }

    /// <summary>Returns whether a visible attacker is in range and in the line of fire.</summary>
    private bool IsExistTarget()
    {
        var centre = GetCenterPosition();
        foreach (var unit in Field.Units[BattleSide.Attacker].Public)
        {
            var offset = unit.Position - centre;
            var (x, y) = (offset.x.GetRaw(), offset.y.GetRaw());
            if (IsInLine(offset) && unit.IsAlive && x * x + y * y <= MaxRange * MaxRange << 16)
                return true;
        }
        return false;
    }

    private void Attack()
    {
        var direction = new VectorFixedPoint3(Cos, FixedPoint.ZERO, Sin);
        foreach (var from in srcPosition3ds)
        {
            // The spear starts one cell ahead of its start point, but its way ends MaxRange cells
            // from that point, so it flies at most MaxRange - 1 cells.
            var spear = new SpearLauncherArrow(
                Field, this, from + direction, from + direction * MaxRange, SpearLauncherMaster!.DamageRange, ARROW_SPEED);
            spear.DamageObservers += OnDamage;
            FireObservers.Execute(spear);
            spear.Launch();
        }
        FireObservers.Execute(null);
        (count, motionCount, isMotion, isChargeMotion) = (0, 0, false, false);
    }

    private void OnDamage(Unit target)
    {
        if (!target.IsAlive)
            return;
        var branch = target.Card.Type.Branch;
        Strike(target, AttackDamage * (branch == CardBranch.WarElephant ? CRITICAL_DAMAGE_RATIO : 1));
        // The strike may have destroyed the unit, so its state is checked again. Rams and
        // catapults take the strike but no poison.
        if (target.IsAlive && branch is not (CardBranch.Ram or CardBranch.Catapult))
            target.Poison(POISON_TICKS, SpearLauncherMaster!.PoisonDamage * GetPoisonDamageRatio(branch));
    }

    /// <summary>Poison works best on animals.</summary>
    private static int GetPoisonDamageRatio(CardBranch branch) =>
        branch is CardBranch.WarElephant or CardBranch.Cavalry or CardBranch.ArcheryCavalry or CardBranch.HeavyCavalry
            ? CRITICAL_POISON_DAMAGE_RATIO
            : 1;
}
