namespace Tovari;

/// <summary>
/// A boulder that watches the free cells in straight lines around itself, and rolls towards an attacker who enters them. It changes its
/// direction at obstacles and disappears at the edge of the field.
/// </summary>
public class TrapBall : Trap, IAttackableTrap, IMoveableTrap
{
    private const int DamageSpan = 10;

    private static readonly FixedPoint velocity = FixedPoint.Create(10) / 50;

    /// <summary>Up, right, down and left.</summary>
    private static readonly VectorInt2[] directions = [new(0, -1), new(1, 0), new(0, 1), new(-1, 0)];

    /// <summary>The cells of walls and other obstacles at which the watched lines end.</summary>
    private readonly HashSet<int> observedWallPositions = [];
    private readonly RangeCondition rangeCondition = new() { RangeMax = 1 };
    private HashSet<int>? observedPositions;
    private TrapBallMaster? ballMaster;
    private StraightMove? straightMove;
    private VectorInt2 ballDirection;
    private bool isLastMove;

    public RaisableValue? AttackDamageValue { get; private set; }

    /// <summary>The boulder's position, updated whenever it checks for units to hit.</summary>
    public VectorFixedPoint2 CurrentPosition => straightMove == null ? Position : rangeCondition.Position;

    /// <summary>Whether the boulder was triggered.</summary>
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

    /// <summary>Returns the cell at the boulder's upper left corner, or −1 outside the map.</summary>
    public int GetBallMapPosition()
    {
        if (straightMove == null)
            return MapPosition;
        var corner = straightMove.Position3d.ToVector2dRemoveY() + GetLeftTopPosition() - GetCenterPosition();
        return Field.Map.IsFixedPointOnMap(corner) ? Field.Map.GetPosFromFixedPointPosition(corner) : -1;
    }

    /// <summary>Returns 0 for down, 1 for right, 2 for up and 3 for left.</summary>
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
        Field.SafeRemoveTask(DamageUnits);
    }

    protected override void Start(Unit? steppedUnit, int newMapPos)
    {
        StopWatchingUnits();
        Field.Scheduler!.AddTask(DamageSpan, DamageUnits);
        straightMove!.GoalObservers += OnGoal;
        Roll(GetBallDirection(newMapPos));
        ShowObservers.Execute(false);
        ExplodeObservers.Execute();
        IsMoving = true;
    }

    /// <summary>Returns the free cells in straight lines around the boulder, and stores the obstacles at which these lines end.</summary>
    private HashSet<int> FindObservedPositions()
    {
        observedWallPositions.Clear();
        var found = new HashSet<int>();
        foreach (var cell in GetPositions())
        {
            foreach (var direction in directions)
            {
                var next = cell;
                for (var i = 0; i < ballMaster!.ObserveRange && Step(next, direction) is { } reached; i++)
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

    /// <summary>Returns the next cell, or null at the edge of the map.</summary>
    private int? Step(int cell, VectorInt2 direction)
    {
        var (x, y) = Field.Map.GetXY(cell);
        return Field.Map.IsOnMap(x + direction.x, y + direction.y) ? Field.Map.GetPosFromXY(x + direction.x, y + direction.y) : null;
    }

    /// <summary>
    /// Called with the upper left cell of an element that was added or removed. If a line of watched cells ended there, the watched cells are
    /// determined again.
    /// </summary>
    private void OnMapChange(int position, short oldType, short newType)
    {
        if (observedWallPositions.Contains(position))
            observedPositions = null;
    }

    /// <summary>
    /// Returns the direction to a cell, along the axis with the greater distance. For the boulder's own cell, returns the direction to the
    /// centre of the map.
    /// </summary>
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

    /// <summary>Rolls in a direction up to the next obstacle or the edge of the map.</summary>
    private void Roll(VectorInt2 direction)
    {
        ballDirection = direction;
        var end = BallCell;
        int? next;
        while ((next = Step(end, direction)) is { } free && Field.IsRoom(free))
            end = free;
        isLastMove = next == null;
        straightMove!.Destination = Field.Map.GetFixedPointPositionFromMapPosition(end).ToVector3dAppendY(FixedPoint.ZERO);
    }

    private void OnGoal()
    {
        if (isLastMove)
            Destroy();
        else
            ChangeDirection();
    }

    /// <summary>Rolls on in a random free direction. Goes back only if there is no other.</summary>
    private void ChangeDirection()
    {
        var cell = BallCell;
        var freeDirections = new List<VectorInt2>(directions.Length);
        foreach (var direction in directions)
        {
            if (Step(cell, direction) is { } next && Field.IsRoom(next))
                freeDirections.Add(direction);
        }
        if (freeDirections.Count == 0)
        {
            Destroy();
            return;
        }
        if (freeDirections.Count > 1)
            freeDirections.Remove(new(-ballDirection.x, -ballDirection.y));
        Roll(freeDirections[RandomUtils.Range(0, freeDirections.Count)]);
    }

    private void DamageUnits()
    {
        rangeCondition.Position = straightMove!.Position3d.ToVector2dRemoveY();
        // Copied because destroyed units are removed from the list.
        foreach (var unit in Field.Units[BattleSide.Attacker].GetInRange(rangeCondition).ToList())
            unit.TryAcceptDamage(TrapBallMaster.GetDamageAgainst(unit.Card.Type.Branch, Damage), this, executeDamageEffect: true);
    }
}
