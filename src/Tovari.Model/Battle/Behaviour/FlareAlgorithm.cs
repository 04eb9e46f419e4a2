namespace Tovari;

/// <summary>
/// Makes a unit attack one map element until that element is destroyed or the flare spell ends. The unit's original behaviour executes the attacks.
/// </summary>
public class FlareAlgorithm(Unit unit, MapElement target) : AStarOrDirectMoveAlgorithm(unit)
{
    private readonly Algorithm baseAlgorithm = (unit.Algorithm as IOverridableAlgorithm)?.BaseAlgorithm ?? unit.Algorithm;
    private readonly MapElement mapElementTarget = target;

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => baseAlgorithm.DoAbility(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (mapElementTarget.IsAlive)
            return mapElementTarget;
        EndFlare();
        return null;
    }

    public void EndFlare() => (unit.Algorithm as IOverridableAlgorithm)?.EndOverrideAlgorithm(true);
}
