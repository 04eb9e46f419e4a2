namespace Tovari;

/// <summary>
/// Runs straight to the nearest building. If resource or defence buildings are its favourite targets, these come first. On the way, attacks
/// everything in front of it, even walls. Selects a new direction when it has destroyed its target.
/// </summary>
public class AssaultAttackerAlgorithm : BaseStraightMoveAlgorithm
{
    /// <summary>Length of the run that makes the unit stronger, in cells.</summary>
    public const int BUFF_DISTANCE = 9;

    public static readonly FixedPoint BUFF_DISTANCE_SQR = FixedPoint.Create(BUFF_DISTANCE * BUFF_DISTANCE);

    // Passed to CalculateDirection instead of the previous directions, which would influence the result.
    private const int NO_DIRECTION = -2;

    private readonly CardFavorite favorite;
    private MapElement? assaultTarget;

    public AssaultAttackerAlgorithm(Unit unit, CardFavorite favorite) : base(unit)
    {
        this.favorite = favorite;
        ResetAssaultTarget();
    }

    public override CardFavorite FavoriteTargetType => favorite;

    public override bool IsThroughWall => true;

    /// <summary>The cells in range in front of the unit, relative to its own cell.</summary>
    public LinkedList<VectorInt2> RangePositions { get; set; } = new();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = base.Step(newPosition, isMoveMapPosition);
        unit.StepAssaultAttacker(state);
        return state;
    }

    public void ResetAssaultTarget()
    {
        assaultTarget = unit.GetNearestMapElement(favorite);
        var direction = assaultTarget == null ? unit.GetDirectionVector() : (assaultTarget.GetCenterPosition() - unit.Position).Normalized;
        SetBaseMoveDirection(direction, assaultTarget?.GetCenterPosition() ?? unit.Position + direction, 0);
        RangePositions = FindCellsAhead();
    }

    protected override void SwapAlgorithm()
    {
        ResetAssaultTarget();
        unit.ForceCalculateDestinationNextFrame();
    }

    protected override VectorFixedPoint2 GetSwapedDestinationInternal() => unit.Position;

    protected override void SetBaseMoveDirectionInternal()
    {
    }

    protected override bool ShouldStopHittingWall(Wall wall) => false;

    protected override bool IsWalkable(int pos) => true;

    protected override bool DetectedOutRangeProcess(Field field, int mapPos, out FieldElement? moveTarget)
    {
        (detectedElement, moveTarget) = (null, null);
        return false;
    }

    protected override FieldElement? FindNearestInRangeTarget()
    {
        if (assaultTarget != null && IsTargetInRange(assaultTarget))
            return assaultTarget;
        return (FieldElement?)Enemies.GetNearestInRangePublic(unit.MapPosition, RangePositions)
            ?? unit.Field.GetNearestMapElement<MapElement>(unit.MapPosition, RangePositions);
    }

    private LinkedList<VectorInt2> FindCellsAhead()
    {
        var cells = new LinkedList<VectorInt2>();
        var ahead = Unit.CalculateDirection(moveDirection.x, moveDirection.y, NO_DIRECTION, NO_DIRECTION);
        var range = unit.RangeCondition;
        for (var r = range.RangeMin; r < range.RangeMax; r++)
        {
            foreach (var offset in RangeMatrix.Get(r, r + 1).GetInRangeXYsArray())
            {
                if (Unit.CalculateDirection(FixedPoint.Create(offset.x), FixedPoint.Create(offset.y), NO_DIRECTION, NO_DIRECTION) == ahead)
                    cells.AddLast(offset);
            }
        }
        return cells;
    }
}
