/*
 * Determines which units and map elements a skill affects, based on its EffectTarget. FindTargets
 * stores them in Targets, while FindAffectedElements only returns them. Both use the same two
 * virtual searches, so an override of one changes the marked elements as well as the real targets.
 */
namespace Tovari;

/// <summary>The search for a skill's targets.</summary>
public abstract partial class SkillLogic
{
    /// <summary>Returns the elements to mark as the skill's targets before its use. Doesn't change the battle.</summary>
    public virtual IEnumerable<FieldElement> FindAffectedElements() => SearchTargetUnits().Concat<FieldElement>(SearchTargetMapElements());

    protected virtual IEnumerable<Unit> SearchTargetUnits()
    {
        switch (skillType.EffectTarget)
        {
            case SkillTargetType.Own:
                return GetOwnUnits();
            case SkillTargetType.OwnTarget:
                return GetOwnTargets<Unit>();
            case SkillTargetType.OwnAndOwnAround:
                if (EffectRange < 1)
                    throw new InvalidOperationException("EffectRangeが定義されてないスキルはOwnAndOwnAroundを使用できません");
                var around = SearchTargetUnitsAndAround();
                return skillType.TargetFinder?.Calculate(around) ?? around;
            default:
                // Skills with other kinds of targets must override this search, or it finds no
                // units.
                return [];
        }
    }

    /// <summary>
    /// Complements SearchTargetUnits, which returns the units among the current targets. Units
    /// without a target drop out in OfType.
    /// </summary>
    protected virtual IEnumerable<MapElement> SearchTargetMapElements() =>
        skillType.EffectTarget == SkillTargetType.OwnTarget ? GetOwnTargets<MapElement>() : [];

    protected IEnumerable<Unit> GetOwnUnits()
    {
        foreach (var unit in field.Units[BattleSide.Attacker].All)
        {
            if (owner!.IsTargetOwn(unit))
                yield return unit;
        }
    }

    /// <summary>
    /// Holds one entry per object id, so a target that two units share is affected once.
    /// </summary>
    private static SortedSet<FieldElement> CreateTargetSet() => new(FieldElement.ObjectIdComparer<FieldElement>.Instance);

    private void FindTargets()
    {
        Targets = CreateTargetSet();
        foreach (var unit in SearchTargetUnits())
        {
            // Fountains also cancel passive skills for units that have just appeared near them.
            if (skillType.IsPassive && CanInvalidSkill && unit.Time < 1 && unit.IsExistsExecutingFountainAroundUnit)
                unit.SetNeedInvalidBuffEffect(true);
            else
                Targets.Add(unit);
        }
        // Map elements are added without the fountain check.
        Targets.UnionWith(SearchTargetMapElements());
    }

    /// <summary>Returns the current targets of the owner's units.</summary>
    private IEnumerable<T> GetOwnTargets<T>() where T : FieldElement => GetOwnUnits().Select(unit => unit.CurrentTarget).OfType<T>();

    private Unit[] SearchTargetUnitsAndAround()
    {
        var ranges = GetOwnUnits().Select(unit => new RangeCondition { Position = unit.Position, RangeMax = EffectRange }).ToList();
        // Without own units there is no position to search around, so the result is empty.
        return ranges.Count == 0 ? [] : field.GetAllInRange<Unit>(field.Units[BattleSide.Attacker].GetByPosition, ranges);
    }
}
