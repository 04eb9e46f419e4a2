/*
 * Checks that each card has a skill that cards may use, that the fields of a skill suit its logic,
 * and that the Assault skill needed by battles exists and has usable parameters. The rules depend
 * on SkillLogicType: two lists and the switch in FindRangeParameterIndex say which logic allows
 * what. A new logic type must be considered in all three, because a type missing there is allowed
 * for cards but refused for IsSpendAll and OwnAndOwnAround.
 */
namespace Tovari.Content;

internal static class SkillChecks
{
    /// <summary>
    /// A skill with one of these is only reported if a card refers to it, so other uses of the
    /// skill stay valid.
    /// </summary>
    private static readonly SkillLogicType[] LogicTypesNotForCards = [SkillLogicType.RegenMana, SkillLogicType.ManaSteal, SkillLogicType.Assault];

    /// <summary>
    /// The message for IsSpendAll prints this list, so it stays correct when a value is added here.
    /// </summary>
    private static readonly SkillLogicType[] LogicTypesThatCanConsumeAllPower =
    [
        SkillLogicType.AttackUp, SkillLogicType.MoveUp, SkillLogicType.TargetRangeUp, SkillLogicType.Undying, SkillLogicType.TargetDamage,
        SkillLogicType.MultipleLogic,
    ];

    public static void Run(MasterRegistry registry)
    {
        CheckAssault(registry);
        foreach (var (card, entry) in registry.All<CardType>())
        {
            // Null if the id is unknown. Both mistakes share one report, whose text depends on
            // whether the skill is null.
            var skill = Master<SkillType>.GetOrDefault(card.SkillId);
            if (skill == null || LogicTypesNotForCards.Contains(skill.SkillLogicType))
                entry.Report(nameof(card.SkillId), skill == null ? $"There is no skill {card.SkillId}" : $"Cards can't have a skill with the logic {skill.SkillLogicType}");
        }
        foreach (var (skill, entry) in registry.All<SkillType>())
        {
            // EffectConditions is read only if the logic is in the list. Its first element belongs
            // to Effect1.
            if (skill.IsSpendAll && (!LogicTypesThatCanConsumeAllPower.Contains(skill.SkillLogicType) || skill.EffectConditions[0].EffectIdStep == null))
                entry.Report(nameof(skill.IsSpendAll), $"Can only be \"yes\" for skills that have a value for Effect1.EffectIdStep and one of the logics {string.Join(", ", LogicTypesThatCanConsumeAllPower)}.");
            if (skill.SkillLogicType == SkillLogicType.Stopper && skill.TargetFinder == null)
                entry.Report(nameof(skill.TargetFinder), "Must be the branch of the units that the skill can stop, or All");
            // Everything below concerns only skills that also affect the surroundings of units. A
            // check for all skills must go above this line.
            if (skill.EffectTarget != SkillTargetType.OwnAndOwnAround)
                continue;
            // The index is counted from 0 and is used for both the values and the column names.
            // For MoveUp it is 2, so the third parameter must be at least FixedPoint.ONE, which is
            // 1 in the fixed-point format of EffectsToFixedPoint.
            if (FindRangeParameterIndex(skill.SkillLogicType) is not { } rangeIndex)
                entry.Report(nameof(skill.EffectTarget), $"Must not be {skill.EffectTarget}, because skills with the logic {skill.SkillLogicType} have no parameter for the range around the units");
            else if (skill.EffectsToFixedPoint[rangeIndex] < FixedPoint.ONE)
                entry.Report(SkillMasters.ParameterNames[rangeIndex], "The range around the units must be at least 1");
        }
    }

    /// <summary>Returns the index of the parameter with the range around the units; null if the logic doesn't support OwnAndOwnAround.</summary>
    private static int? FindRangeParameterIndex(SkillLogicType logic) => logic switch
    {
        SkillLogicType.ChangeBattleSide => 1,
        SkillLogicType.MoveUp or SkillLogicType.InvalidTrap or SkillLogicType.RangeAttackUp or SkillLogicType.InvalidWeak or SkillLogicType.DefenceUp
            or SkillLogicType.Undying or SkillLogicType.SelfDamage or SkillLogicType.AttackSpeedUp or SkillLogicType.InvalidAbnormal => 2,
        SkillLogicType.RegeneHp or SkillLogicType.ChangeFavorite => 3,
        _ => null,
    };

    private static void CheckAssault(MasterRegistry registry)
    {
        // Takes the first skill with this logic; further ones aren't checked. The method returns
        // if there is none, since the parameters below need a skill.
        if (Master<SkillType>.GetList().Find(s => s.SkillLogicType == SkillLogicType.Assault) is not { } assault)
        {
            registry.ReportTableMistake(nameof(SkillType), "Battles need a skill with the logic Assault, which is missing");
            return;
        }
        // Checks the first five parameters, each with its own report. The text "0" is valid for
        // the indexes 0 to 3 but not for 4, the parameter B. Text such as "1.5" or an empty cell
        // fails to parse at every index.
        for (var i = 0; i < 5; i++)
        {
            if (!int.TryParse(assault.Effects[i], out var value) || (i == 4 && value < 1))
                registry.GetEntry(assault).Report(SkillMasters.ParameterNames[i], "Must be a whole number for the logic Assault. The parameter B is the number of frames between two updates and must be at least 1.");
        }
    }
}
