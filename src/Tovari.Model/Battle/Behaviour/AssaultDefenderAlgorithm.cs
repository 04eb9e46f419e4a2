/*
 * Wraps a behaviour created by CardTypeExtension and leaves movement, targeting and attacks to it.
 * Step is the one place that adds something: it passes the wrapped behaviour's result on to the
 * unit's assault logic. TrySkipStep isn't forwarded and keeps its default of false, so the assault
 * logic also gets its call while the unit waits for its next attack.
 */
namespace Tovari;

/// <summary>Defends like other units, and grows stronger after a long run, like an assault attacker.</summary>
public class AssaultDefenderAlgorithm(Unit unit, CardFavorite favorite) : Algorithm
{
    private readonly Algorithm defenderAlgorithm = CardTypeExtension.CreateAttackerOrDefenderAlgorithm(unit, favorite, false);

    public override bool IsAttacking => defenderAlgorithm.IsAttacking;

    public override AlgorithmState State
    {
        get => defenderAlgorithm.State;
        // Stored in the wrapped behaviour, because some behaviours read their own State in the
        // next Step.
        set => defenderAlgorithm.State = value;
    }

    public override bool IsOverridable => defenderAlgorithm.IsOverridable;

    public override CardFavorite FavoriteTargetType => defenderAlgorithm.FavoriteTargetType;

    public override FieldElement? FirstTargetElem => defenderAlgorithm.FirstTargetElem;

    public override FieldElement? CurrentTarget => defenderAlgorithm.CurrentTarget;

    public override bool IsThroughWall => defenderAlgorithm.IsThroughWall;

    public override void Destroy() => defenderAlgorithm.Destroy();

    public override VectorFixedPoint2 GetDestination() => defenderAlgorithm.GetDestination();

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = defenderAlgorithm.Step(newPosition, isMoveMapPosition);
        // Must follow the wrapped Step, as it needs the state decided for this same frame.
        unit.StepAssaultAttacker(state);
        return state;
    }

    public override void DoAbility(FieldElement target) => defenderAlgorithm.DoAbility(target);

    public override Algorithm AttachSubAlgorithm<T>() => defenderAlgorithm.AttachSubAlgorithm<T>();

    public override bool IsEnabledEffect(Unit target) => defenderAlgorithm.IsEnabledEffect(target);

    public override VectorFixedPoint2 GetFirstTargetPosition() => defenderAlgorithm.GetFirstTargetPosition();
}
