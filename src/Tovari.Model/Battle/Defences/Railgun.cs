namespace Tovari;

/// <summary>
/// A weapon that doesn't aim: the player turns it in steps of 45 degrees. Its beam hits all attackers in its line. A <see cref="SpearLauncher"/>
/// throws spears instead.
/// </summary>
public class Railgun : RotatingDefenceBuilding
{
    private const int CHARGE_TIME = 50;
    private const int MIN_SHOT_DURATION = 50;

    /// <summary>Half the width of the beam: 3 cells, as a fixed-point number with 16 fraction bits.</summary>
    protected const int LASER_WIDTH = 3 << 16;

    // Directions are numbered from 0 to 15. The weapon only uses the even ones.
    private const int DIRECTION_MASK = 15;

    // Frames between the end of a shot and the next search for attackers.
    private const int PAUSE_AFTER_SHOT = 5;

    /// <summary>
    /// The visible beam is turned towards a point at this distance from the building's centre, in cells. Any distance gives the same direction.
    /// </summary>
    private const int BEAM_TARGET_DISTANCE = 8;

    /// <summary>The units in the beam. Collected before they are hit, because destroyed units are removed from the list of their side.</summary>
    private readonly List<Unit> hitUnits = [];

    private int rotNum;
    private int prevDirection = -1;
    private int charge;
    private bool shooting;
    private BasicRotatingEffect? positionData;

    // Raw fixed-point numbers.
    protected int cos;
    protected int sin;

    /// <summary>Frame counter. The weapon can't shoot before the counter reaches <see cref="DefenceBuilding.FireSpanFrame"/>.</summary>
    protected int count;

    /// <summary>Raised when the beam starts.</summary>
    public ActionWrapper<IRotatingEffect> LaserObservers { get; set; } = new();

    public ActionWrapper<IRotatingEffect> ChargeObservers { get; set; } = new();

    public ActionWrapper<IRotatingEffect> RotationObservers { get; set; } = new();

    public override MapType MapType => MapType.Railgun;

    public override bool? IsFlyingTarget => null;

    protected override DamageType DamageType => DamageType.Multi;

    /// <summary>Returns the direction as an even number from 0 to 14.</summary>
    public int GetDirection() => rotNum;

    public int GetDirection8() => rotNum >> 1;

    /// <summary>
    /// Returns the position and direction of the beam. The object's DestroyObservers are called at the end of each charge and each shot.
    /// </summary>
    public IRotatingEffect? GetRotatingEffect() => positionData;

    public override bool IsAttackableAngle(VectorFixedPoint2 targetPos) => GetDirectionNumber(angle) == GetDirectionNumber(GetAngle(targetPos));

    /// <summary>Turns the weapon by 45 degrees.</summary>
    public void Rotate()
    {
        rotNum = (rotNum + 2) & DIRECTION_MASK;
        UpdateDirection();
    }

    /// <summary>Turns the weapon away from the castle. Call this before <see cref="InitializeCommonContext"/>, which updates the beam.</summary>
    public void TurnFromCastle()
    {
        angle = GetAngleToCastle();
        rotNum = GetDirectionNumber(angle) & ~1;
    }

    public override void InitializeCommonContext()
    {
        RotationObservers = new();
        prevDirection = -1;
        positionData = new BasicRotatingEffect(Position3d, Position3d);
        UpdateDirection();
        base.InitializeCommonContext();
    }

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is not Railgun old)
            return;
        rotNum = old.rotNum;
        angle = GetAngleFromNumber(rotNum);
        positionData ??= old.positionData;
        UpdateDirection();
    }

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        DestroyObservers += OnDestroy;
        StopObservers += OnStop;
        RunUntilDestroyed(LogicUpdate);
        Reset();
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        rotNum = data.GetSpecialization(new RailgunData())?.RotNum ?? 0;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.RailgunData;
        offset = RailgunData.CreateRailgunData(fbb, rotNum).Value;
    }

    protected override void OnCreation()
    {
        base.OnCreation();
        TurnFromCastle();
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        (LaserObservers, ChargeObservers, RotationObservers) = (new(), new(), new());
    }

    protected virtual void LogicUpdate()
    {
        if (!IsAlive || IsStopped)
            return;
        if (charge > 0)
            charge++;
        if (++count < FireSpanFrame)
            return;
        if (charge > 0)
        {
            UpdateShot();
            return;
        }
        if (!Fire(false))
            return;
        charge++;
        ChargeObservers.Execute(positionData!);
    }

    /// <summary>Returns whether there is a unit in the beam. With <paramref name="doDamage"/>, also damages all units there.</summary>
    protected virtual bool Fire(bool doDamage)
    {
        // The beam starts a little in front of the building's centre.
        var offset = 3 * GetRoomsInternal().GetLength(0);
        var origin = GetCenterPosition() + new VectorFixedPoint2(
            FixedPoint.CreateFromRaw((offset * cos) >> 4), FixedPoint.CreateFromRaw((offset * sin) >> 4));
        hitUnits.Clear();
        foreach (var unit in Field.Units[BattleSide.Attacker].All)
        {
            if (!IsInLine(unit.Position - origin) || !unit.IsAlive)
                continue;
            if (!doDamage)
                return true;
            hitUnits.Add(unit);
        }
        foreach (var unit in hitUnits)
            Strike(unit, AttackDamage);
        return hitUnits.Count > 0;
    }

    /// <param name="offset">The vector from the start of the line to the position.</param>
    protected bool IsInLine(VectorFixedPoint2 offset)
    {
        var (x, y) = (offset.x.GetRaw(), offset.y.GetRaw());
        return sin * y + cos * x > 0 && Math.Abs(cos * y - sin * x) < LASER_WIDTH;
    }

    private void UpdateShot()
    {
        if (charge < CHARGE_TIME)
            return;
        if (!shooting)
        {
            // Ends the effects of the charge.
            positionData!.ExecuteDestroyObservers();
            LaserObservers.Execute(positionData);
            shooting = true;
        }
        if (Fire(true) || charge < CHARGE_TIME + MIN_SHOT_DURATION)
        {
            count = 0;
            return;
        }
        positionData!.ExecuteDestroyObservers();
        (count, charge, shooting) = (FireSpanFrame - PAUSE_AFTER_SHOT, 0, false);
    }

    private void UpdateDirection()
    {
        if (rotNum == prevDirection || positionData == null)
            return;
        prevDirection = rotNum;
        angle = GetAngleFromNumber(rotNum);
        var (x, z) = (FixedPoint.Cos(angle), FixedPoint.Sin(angle));
        positionData.TargetPosition = Position3d + new VectorFixedPoint3(x * BEAM_TARGET_DISTANCE, FixedPoint.ZERO, z * BEAM_TARGET_DISTANCE);
        (cos, sin) = (x.GetRaw(), z.GetRaw());
        RotationObservers.Execute(positionData);
    }

    private void OnStop(bool isActive)
    {
        if (!isActive)
            return;
        positionData!.ExecuteDestroyObservers();
        Reset();
    }

    private void Reset() => (count, charge, shooting) = (FireSpanFrame, 0, false);

    private void OnDestroy()
    {
        DestroyObservers -= OnDestroy;
        StopObservers -= OnStop;
        positionData!.ExecuteDestroyObservers();
    }
}
