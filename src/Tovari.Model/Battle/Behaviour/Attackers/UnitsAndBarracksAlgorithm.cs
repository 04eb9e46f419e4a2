namespace Tovari;

/// <summary>
/// Hunts enemy units, and barracks that haven't sent out their units yet. Attackers without a path to such a target attack the nearest building.
/// </summary>
public class UnitsAndBarracksAlgorithm : AStarOrDirectMoveAlgorithm
{
    // Frames without a path after which the unit attacks the nearest building instead.
    private const int MIN_NO_TARGET = 1;

    // Frames between two checks whether the barrack is still the right target.
    private const int RECHECK_TIME = 3;

    /// <summary>The branches to hunt; null for all.</summary>
    private readonly CardBranch[]? targetBranches;

    private AnyAttackerAlgorithm? alternativeAlgorithm;
    private int noTargetDuration;
    private int recalculateAttemptTime;

    /// <param name="isChangeAlgorithmBySkill">
    /// True to hunt only the branches that the unit's own skill can convert to its side, if it has such a skill.
    /// </param>
    public UnitsAndBarracksAlgorithm(Unit unit, bool isChangeAlgorithmBySkill) : base(unit)
    {
        if (!isChangeAlgorithmBySkill || Master<SkillType>.GetOrDefault(unit.Card.Type.SkillId) is not { } skill)
            return;
        if (skill.SkillLogicType == SkillLogicType.MultipleLogic)
            skill = MultipleEffectSkillLogic.GetChildSkillTypes(skill).Find(static child => child.SkillLogicType == SkillLogicType.ChangeBattleSide);
        if (skill?.SkillLogicType == SkillLogicType.ChangeBattleSide)
            ChangeBattleSideSkillLogic.CreateTargetBranchesArrayFrom(skill, out targetBranches);
    }

    public override CardFavorite FavoriteTargetType => CardFavorite.Barracks;

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    private bool IsTargetBranch(CardBranch branch) => targetBranches == null || targetBranches.Contains(branch);

    private bool IsTargetBranch(Unit u) => IsTargetBranch(u.Card.Type.Branch);

    private bool HasBarrackNotStarted(MapElement elem) =>
        elem is Barrack { AttackStarted: false, Card: { } card } && IsTargetBranch(card.Type.Branch);

    private IEnumerable<FieldElement> GetTargetFieldElements()
    {
        foreach (var barrack in unit.Field.GetAlivedMapElementsByType(typeof(Barrack)))
        {
            if (HasBarrackNotStarted(barrack))
                yield return barrack;
        }
        foreach (var enemy in Enemies.Public)
        {
            if (IsTargetBranch(enemy))
                yield return enemy;
        }
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        if (unit.BattleSide == BattleSide.Attacker)
            return GetTargetFieldElements().GetNearest(unit.Position);
        return (FieldElement?)unit.Field.Units[BattleSide.Attacker].GetNearestPublic(unit.Position, undying: false) ?? unit.Field.HQ;
    }

    public override AlgorithmState Step(VectorFixedPoint2 newPosition, bool isMoveMapPosition)
    {
        var state = base.Step(newPosition, isMoveMapPosition);
        if (unit.JumpStartTime != -1)
            return state;
        var hasNoPath = path == null || (path.Count == 0 && !(unit.IsGlobalRange && target != null));
        if (hasNoPath && unit.BattleSide == BattleSide.Attacker)
        {
            if (++noTargetDuration < MIN_NO_TARGET)
                return state;
            alternativeAlgorithm ??= new AnyAttackerAlgorithm(unit);
            return alternativeAlgorithm.Step(newPosition, isMoveMapPosition);
        }

        noTargetDuration = 0;
        if (target is Barrack barrack && ++recalculateAttemptTime >= RECHECK_TIME)
        {
            recalculateAttemptTime = 0;
            if (!HasBarrackNotStarted(barrack) || IsTargetUnitOnField())
                ForceRecalculate();
        }
        return state;
    }

    private bool IsTargetUnitOnField()
    {
        foreach (var enemy in Enemies.Public)
        {
            if (IsTargetBranch(enemy))
                return true;
        }
        return false;
    }

    public override VectorFixedPoint2 GetDestination() =>
        noTargetDuration > 0 && alternativeAlgorithm != null ? alternativeAlgorithm.GetDestination() : base.GetDestination();

    protected override void ForceRecalculate()
    {
        if (noTargetDuration >= MIN_NO_TARGET)
        {
            // Otherwise GetDestination would use the empty path again instead of searching for a new one.
            ClearPath();
            base.GetDestination();
            if (path is not { Count: > 0 })
                return;
            noTargetDuration = 0;
        }
        base.ForceRecalculate();
    }
}
