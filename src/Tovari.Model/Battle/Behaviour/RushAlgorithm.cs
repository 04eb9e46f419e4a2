namespace Tovari;

/// <summary>Waits, then runs straight ahead to the edge of the field, but stops at walls and buildings. The unit itself doesn't attack.</summary>
public class RushAlgorithm : BaseUnitAlgorithm, IOnEndOverrideHandler
{
    private readonly VectorFixedPoint2 moveDirection;
    private readonly int waitFrame;
    private int step;

    public RushAlgorithm(Unit unit, VectorFixedPoint2 direction, int wait) : base(unit)
    {
        (moveDirection, waitFrame) = (direction, wait);
        unit.IsAssaultBuffActive = false;
    }

    public event Action? OnDestroyObservers;

    public override CardFavorite FavoriteTargetType => unit.Card.Type.Favorite;

    public override bool IsOverridable => true;

    public override FieldElement? CurrentTarget => null;

    public override void Destroy()
    {
        base.Destroy();
        OnDestroyObservers?.Invoke();
        OnDestroyObservers = null;
    }

    public void SwapAlgorithm() => Destroy();

    public void OnEndOverride() => Destroy();

    public override void DoAbility(FieldElement target)
    {
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (step == 0)
        {
            step = 1;
            return AlgorithmState.Move;
        }
        if (step >= waitFrame)
            return AlgorithmState.Move;
        step++;
        return AlgorithmState.Attack;
    }

    public override VectorFixedPoint2 GetDestination()
    {
        if (step < waitFrame)
            return unit.Position;
        var map = unit.Field.Map;
        var next = BaseStraightMoveAlgorithm.LookAhead(unit, moveDirection);
        if (map.IsFixedPointOnMap(next))
            return unit.Field.IsWalkable(map.GetPosFromFixedPointPosition(next)) ? next : unit.Position;

        Destroy();
        // At the edge of the field, the rush can end before the skill has added the handler that restores the unit's previous behaviour. The unit
        // then still has this behaviour, so GetDestination would call itself endlessly.
        return unit.Algorithm is OverrideAttackerAlgorithm overrideAlgorithm && overrideAlgorithm.TemporaryAlgorithm == this ? unit.Position : unit.Algorithm.GetDestination();
    }
}
