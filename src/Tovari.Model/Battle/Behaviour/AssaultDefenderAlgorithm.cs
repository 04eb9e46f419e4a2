namespace Tovari;

/// <summary>Defends like any other unit, and grows stronger by a long run like an assault attacker.</summary>
public class AssaultDefenderAlgorithm(Unit unit, CardFavorite favorite) : Algorithm
{
    private readonly Algorithm defenderAlgorithm = CardTypeExtension.CreateAttackerOrDefenderAlgorithm(unit, favorite, false);

    public bool IsAttacking => defenderAlgorithm.IsAttacking;

    public AlgorithmState State
    {
        get => defenderAlgorithm.State;
        set => defenderAlgorithm.State = value;
    }

    public bool IsOverridable => defenderAlgorithm.IsOverridable;

    public CardFavorite FavoriteTargetType => defenderAlgorithm.FavoriteTargetType;

    public FieldElement? FirstTargetElem => defenderAlgorithm.FirstTargetElem;

    public FieldElement? CurrentTarget => defenderAlgorithm.CurrentTarget;

    public bool IsThroughWall => defenderAlgorithm.IsThroughWall;

    public void Destroy() => defenderAlgorithm.Destroy();

    public VectorFixedPoint2 GetDestination() => defenderAlgorithm.GetDestination();

    public AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = defenderAlgorithm.Step(newPosition, isMoveMapPosition);
        unit.StepAssaultAttacker(state);
        return state;
    }

    public void DoAbility(FieldElement target) => defenderAlgorithm.DoAbility(target);

    public Algorithm AttachSubAlgorithm<T>() where T : SubAlgorithm, new() => defenderAlgorithm.AttachSubAlgorithm<T>();

    public bool IsEnabledEffect(Unit target) => defenderAlgorithm.IsEnabledEffect(target);

    public VectorFixedPoint2 GetFirstTargetPosition() => defenderAlgorithm.GetFirstTargetPosition();
}
