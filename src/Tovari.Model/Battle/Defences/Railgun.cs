namespace Tovari;

/// <summary>
/// Hits everything in a straight line, as long as somebody stands there. The player turns it by eighths of a turn; it doesn't
/// turn by itself.
/// </summary>
public class Railgun : RotatingDefenceBuilding
{
    private const int CHARGE_TIME = 50;
    private const int MIN_SHOT_DURATION = 50;

    /// <summary>To either side of the line, as a product of two raw numbers.</summary>
    protected const int LASER_WIDTH = 3 << 16;

    private const int DIRECTION_MASK = 15;
    private const int FRAMES_TO_NEXT_LOOK = 5;

    /// <summary>Cells from the centre to where views let the beam end.</summary>
    private const int SHOWN_LENGTH = 8;

    /// <summary>Those in the beam: whoever falls leaves the side's list.</summary>
    private readonly List<Unit> struck = [];

    private int rotNum;
    private int prevDirection = -1;
    private int charge;
    private bool shooting;
    private BasicRotatingEffect? positionData;

    // Raw.
    protected int cos;
    protected int sin;

    /// <summary>Frames since the last shot.</summary>
    protected int count;

    /// <summary>The beam starts.</summary>
    public ActionWrapper<IRotatingEffect> LaserObservers { get; set; } = new();

    public ActionWrapper<IRotatingEffect> ChargeObservers { get; set; } = new();

    public ActionWrapper<IRotatingEffect> RotationObservers { get; set; } = new();

    public override MapType MapType => MapType.Railgun;

    public override bool? IsFlyingTarget => null;

    protected override DamageType DamageType => DamageType.Multi;

    /// <summary>An even number of the sixteen picture directions.</summary>
    public int GetDirection() => rotNum;

    public int GetDirection8() => rotNum >> 1;

    /// <summary>Where the beam starts and ends. It ends with each charge and each shot.</summary>
    public IRotatingEffect? GetRotatingEffect() => positionData;

    public override bool IsAttackableAngle(VectorFixedPoint2 targetPos) => GetDirectionNumber(angle) == GetDirectionNumber(GetAngle(targetPos));

    /// <summary>An eighth of a turn.</summary>
    public void Rotate()
    {
        rotNum = (rotNum + 2) & DIRECTION_MASK;
        UpdateDirection();
    }

    /// <summary>To where attackers come from. The beam follows with the common context, so not after that.</summary>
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
        Operate(LogicUpdate);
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
            Shoot();
            return;
        }
        if (!Fire(false))
            return;
        charge++;
        ChargeObservers.Execute(positionData!);
    }

    /// <summary>True when somebody stands in the beam.</summary>
    protected virtual bool Fire(bool doDamage)
    {
        // It starts in front of the building, not in its centre.
        var offset = 3 * GetRoomsInternal().GetLength(0);
        var origin = GetCenterPosition() + new VectorFixedPoint2(
            FixedPoint.CreateFromRaw((offset * cos) >> 4), FixedPoint.CreateFromRaw((offset * sin) >> 4));
        struck.Clear();
        foreach (var unit in Field.Units[BattleSide.Attacker].All)
        {
            if (!IsInLine(unit.Position - origin) || !unit.IsAlive)
                continue;
            if (!doDamage)
                return true;
            struck.Add(unit);
        }
        foreach (var unit in struck)
            Strike(unit, AttackDamage);
        return struck.Count > 0;
    }

    /// <param name="way">From where the line starts.</param>
    protected bool IsInLine(VectorFixedPoint2 way)
    {
        var (x, y) = (way.x.GetRaw(), way.y.GetRaw());
        return sin * y + cos * x > 0 && Math.Abs(cos * y - sin * x) < LASER_WIDTH;
    }

    private void Shoot()
    {
        if (charge < CHARGE_TIME)
            return;
        if (!shooting)
        {
            // What shows the charge ends.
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
        (count, charge, shooting) = (FireSpanFrame - FRAMES_TO_NEXT_LOOK, 0, false);
    }

    private void UpdateDirection()
    {
        if (rotNum == prevDirection || positionData == null)
            return;
        prevDirection = rotNum;
        angle = GetAngleFromNumber(rotNum);
        var (x, z) = (FixedPoint.Cos(angle), FixedPoint.Sin(angle));
        positionData.TargetPosition = Position3d + new VectorFixedPoint3(x * SHOWN_LENGTH, FixedPoint.ZERO, z * SHOWN_LENGTH);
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
