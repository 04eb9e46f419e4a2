namespace Tovari;

/// <summary>The behaviour in the home base, where units stroll around. A <see cref="Tovari.Citizen"/> object makes their decisions.</summary>
public class BuildingModeAlgorithm(Unit unit) : Algorithm
{
    private VectorFixedPoint2 dest = unit.Position;

    public Citizen Citizen { get; } = new(unit);

    public override bool IsAttacking => State == AlgorithmState.Attack;

    public override AlgorithmState State { get; set; }

    public override bool IsOverridable => false;

    public override CardFavorite FavoriteTargetType => CardFavorite.Any;

    public override FieldElement? FirstTargetElem => null;

    public override FieldElement? CurrentTarget => null;

    public override bool IsThroughWall => false;

    public override void Destroy()
    {
    }

    /// <summary>Returns the unit's own position while the field has no scheduler, because units don't move then.</summary>
    public override VectorFixedPoint2 GetDestination() => unit.Field.Scheduler == null ? unit.Position : dest = Citizen.GetTargetPosition();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (unit.Field.Scheduler == null)
            return AlgorithmState.None;
        Citizen.LogicUpdate();
        if (Citizen.Dirty)
            unit.CalculateDestination();
        return Citizen.GetState();
    }

    public override void DoAbility(FieldElement target)
    {
    }

    public override Algorithm AttachSubAlgorithm<T>() => throw new NotSupportedException("Units in the home base can't have a sub-algorithm");

    public override bool IsEnabledEffect(Unit target) => false;

    public override VectorFixedPoint2 GetFirstTargetPosition() => unit.Position;
}
