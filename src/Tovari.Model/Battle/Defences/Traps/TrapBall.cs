namespace Tovari;

/// <summary>
/// A boulder. It watches the free cells in straight lines around itself, rolls towards who steps there, turns where it can't go
/// on, and leaves the field at its edge.
/// </summary>
public class TrapBall : Trap, IAttackableTrap, IMoveableTrap
{
    private const int DamageSpan = 10;

    private static readonly FixedPoint velocity = FixedPoint.Create(10) / 50;

    /// <summary>Up, right, down and left.</summary>
    private static readonly VectorInt2[] directions = [new(0, -1), new(1, 0), new(0, 1), new(-1, 0)];

    private readonly HashSet<int> observedWallPositions = [];
    private readonly RangeCondition rangeCondition = new() { RangeMax = 1 };
    private HashSet<int>? observedPositions;
    private TrapBallMaster? ballMaster;
    private StraightMove? straightMove;
    private VectorInt2 ballDirection;
    private bool isLastMove;

    public RaisableValue? AttackDamageValue { get; private set; }

    /// <summary>Where it hit last.</summary>
    public VectorFixedPoint2 CurrentPosition => straightMove == null ? Position : rangeCondition.Position;

    /// <summary>It has been let go.</summary>
    public bool IsMoving { get; private set; }

    public int Damage => AttackDamageValue?.Value ?? ballMaster!.Damage;

    public override bool ToGround => true;

    public override bool ToAir => false;

    public override VectorFixedPoint3 Position3d => straightMove?.Position3d ?? base.Position3d;

    public override MapType MapType => MapType.TrapBall;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapBallMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            (info.attackDamage, info.TriggerRadius) = (Damage, ballMaster!.ObserveRange);
            info.maxLevelAttackDatame = GetMaxLevelSpecialization<TrapBallMaster>()?.Damage ?? -1;
            return info;
        }
    }

    private int BallCell => Field.Map.GetPosFromFixedPointPosition(straightMove!.Position3d.ToVector2dRemoveY());

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_2_2;

    public override HashSet<int> GetObservedPositions() => observedPositions ??= FindObservedPositions();

    /// <summary>The cell under its upper left corner; −1 outside of the map.</summary>
    public int GetBallMapPosition()
    {
        if (straightMove == null)
            return MapPosition;
        var corner = straightMove.Position3d.ToVector2dRemoveY() + GetLeftTopPosition() - GetCenterPosition();
        return Field.Map.IsFixedPointOnMap(corner) ? Field.Map.GetPosFromFixedPointPosition(corner) : -1;
    }

    /// <summary>0 for down, 1 for right, 2 for up, 3 for left.</summary>
    public int GetDirection() => ballDirection switch
    {
        { x: 1 } => 1,
        { x: -1 } => 3,
        { y: -1 } => 2,
        _ => 0,
    };

    public override void InitializeBattleContext()
    {
        base.InitializeBattleContext();
        Field.Map.MapChangeObservers += OnMapChange;
        straightMove = new StraightMove(Field, base.Position3d, velocity);
        rangeCondition.Position = Position;
        observedPositions = FindObservedPositions();
        AttackDamageValue = new RaisableValue(ballMaster!.Damage, 1, MAX_ATTACK);
    }

    public override void Destroy()
    {
        base.Destroy();
        AttackDamageValue?.Destroy();
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref ballMaster);
    }

    protected override void OnMove()
    {
        base.OnMove();
        observedPositions = null;
    }

    protected override void DestroyEvent()
    {
        base.DestroyEvent();
        Field.Map.MapChangeObservers -= OnMapChange;
        Field.SafeRemoveTask(Crush);
    }

    protected override void Start(Unit? steppedUnit, int newMapPos)
    {
        StopWatching();
        Field.Scheduler!.AddTask(DamageSpan, Crush);
        straightMove!.GoalObservers += OnGoal;
        Roll(GetBallDirection(newMapPos));
        ShowObservers.Execute(false);
        ExplodeObservers.Execute();
        IsMoving = true;
    }

    private HashSet<int> FindObservedPositions()
    {
        observedWallPositions.Clear();
        var found = new HashSet<int>();
        foreach (var cell in GetPositions())
        {
            foreach (var way in directions)
            {
                var next = cell;
                for (var i = 0; i < ballMaster!.ObserveRange && Step(next, way) is { } reached; i++)
                {
                    next = reached;
                    if (!Field.IsRoom(next))
                    {
                        observedWallPositions.Add(next);
                        break;
                    }
                    found.Add(next);
                }
            }
        }
        return found;
    }

    /// <summary>Null at the edge of the map.</summary>
    private int? Step(int cell, VectorInt2 way)
    {
        var (x, y) = Field.Map.GetXY(cell);
        return Field.Map.IsOnMap(x + way.x, y + way.y) ? Field.Map.GetPosFromXY(x + way.x, y + way.y) : null;
    }

    /// <summary>What blocked its sight has changed.</summary>
    private void OnMapChange(int position, short oldType, short newType)
    {
        if (observedWallPositions.Contains(position))
            observedPositions = null;
    }

    /// <summary>Toward a cell, along the longer side of the way; toward the middle of the map when the ball is there already.</summary>
    private VectorInt2 GetBallDirection(int cell)
    {
        var ball = Field.Map.GetXY(BallCell);
        var goal = Field.Map.GetXY(cell);
        if (goal == ball)
        {
            var middle = Field.EXPECTED_WIDTH / 2;
            goal = new(ball.t1 == middle && ball.t2 == middle ? middle + 1 : middle, middle);
        }
        var (x, y) = (goal.t1 - ball.t1, goal.t2 - ball.t2);
        return Math.Abs(x) < Math.Abs(y) ? new(0, Math.Sign(y)) : new(x < 0 ? -1 : 1, 0);
    }

    /// <summary>Rolls on until something stands in its way.</summary>
    private void Roll(VectorInt2 way)
    {
        ballDirection = way;
        var end = BallCell;
        int? next;
        while ((next = Step(end, way)) is { } free && Field.IsRoom(free))
            end = free;
        isLastMove = next == null;
        straightMove!.Destination = Field.Map.GetFixedPointPositionFromMapPosition(end).ToVector3dAppendY(FixedPoint.ZERO);
    }

    private void OnGoal()
    {
        if (isLastMove)
            Destroy();
        else
            Turn();
    }

    /// <summary>Back only where there is no other way.</summary>
    private void Turn()
    {
        var cell = BallCell;
        var ways = new List<VectorInt2>(directions.Length);
        foreach (var way in directions)
        {
            if (Step(cell, way) is { } next && Field.IsRoom(next))
                ways.Add(way);
        }
        if (ways.Count == 0)
        {
            // Towers that rose in the meantime shut it in.
            Destroy();
            return;
        }
        if (ways.Count > 1)
            ways.Remove(new(-ballDirection.x, -ballDirection.y));
        Roll(ways[RandomUtils.Range(0, ways.Count)]);
    }

    private void Crush()
    {
        rangeCondition.Position = straightMove!.Position3d.ToVector2dRemoveY();
        // A copy: whoever falls leaves the side's list.
        foreach (var unit in Field.Units[BattleSide.Attacker].GetInRange(rangeCondition).ToList())
            unit.TryAcceptDamage(TrapBallMaster.GetDamageAgainst(unit.Card.Type.Branch, Damage), this, executeDamageEffect: true);
    }
}
