namespace Tovari;

/// <summary>The run of an assault. It is over when nothing is left to engage; then the unit behaves as its card says.</summary>
public partial class StraightMoveAlgorithm : BaseStraightMoveAlgorithm
{
    private readonly Func<MapElement, bool> isTarget;
    private int searchedMyPos = -1;
    private int searchedEnemyPos = -1;

    public StraightMoveAlgorithm(Unit unit) : base(unit)
    {
        isTarget = element => !Unit.IsInvalidAttackBuilding(unit.BattleSide, element);
        unit.IsAssaultBuffActive = true;
    }

    public override void Destroy()
    {
        base.Destroy();
        unit.AttackObservers -= OnAttack;
        unit.IsAssaultBuffActive = false;
    }

    protected override void SetBaseMoveDirectionInternal()
    {
        unit.AttackObservers -= OnAttack;
        unit.AttackObservers += OnAttack;
    }

    protected override void SwapAlgorithm()
    {
        unit.Algorithm = CardTypeExtension.CreateAlgorithm(unit, unit.Card.Type.Favorite, false, false, false);
        Destroy();
    }

    protected override VectorFixedPoint2 GetSwapedDestinationInternal() => unit.Algorithm.GetDestination();

    protected override bool IsWalkable(int pos) => unit.Field.IsWalkable(pos);

    protected override FieldElement? FindNearestInRangeTarget() =>
        (FieldElement?)FindNearestInRangeEnemy() ?? unit.Field.GetNearestMapElement<MapElement>(unit.RangeCondition, isTarget);

    protected override bool DetectedOutRangeProcess(Field field, int mapPos, out FieldElement? moveTarget)
    {
        moveTarget = detectedElement;
        var goal = detectedElement!.MapPosition;
        if (mapPos == goal)
        {
            (path, searchedMyPos, searchedEnemyPos) = (null, -1, -1);
            moveDirection = VectorFixedPoint2.ZERO;
        }
        else
        {
            if (mapPos != searchedMyPos || goal != searchedEnemyPos)
            {
                (searchedMyPos, searchedEnemyPos) = (mapPos, goal);
                path = SearchPath(field.WalkCostMap, goal);
            }
            moveDirection = (GetDestinationFromPath(goal) - unit.Position).Normalized;
        }
        return unit.Card.Type.Role == CardRole.AssaultAttacker;
    }
}
