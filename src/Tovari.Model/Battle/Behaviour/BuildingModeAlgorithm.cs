namespace Tovari;

/// <summary>Strolls through the home base and leaves every decision to the unit's citizen.</summary>
public class BuildingModeAlgorithm(Unit unit) : Algorithm
{
    private VectorFixedPoint2 dest = unit.Position;

    public Citizen Citizen { get; } = new(unit);

    public bool IsAttacking => State == AlgorithmState.Attack;

    public AlgorithmState State { get; set; }

    public bool IsOverridable => false;

    public CardFavorite FavoriteTargetType => CardFavorite.Any;

    public FieldElement? FirstTargetElem => null;

    public FieldElement? CurrentTarget => null;

    public bool IsThroughWall => false;

    public void Destroy()
    {
    }

    /// <summary>Where the base has no clock of its own, its people stand.</summary>
    public VectorFixedPoint2 GetDestination() => unit.Field.Scheduler == null ? unit.Position : dest = Citizen.GetTargetPosition();

    public AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        if (unit.Field.Scheduler == null)
            return AlgorithmState.None;
        Citizen.LogicUpdate();
        if (Citizen.Dirty)
            unit.CalculateDestination();
        return Citizen.GetState();
    }

    public void DoAbility(FieldElement target)
    {
    }

    public Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new() => throw new NotSupportedException("Nobody rides along in the home base");

    public bool IsEnabledEffect(Unit target) => false;

    public VectorFixedPoint2 GetFirstTargetPosition() => unit.Position;
}
