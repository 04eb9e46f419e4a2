/*
 * Fills the shared masters with 101 artificial cards and 34 skills, so that battles can use
 * combinations that the real data lacks. Register first adds the skills and then the cards, which
 * refer to skills by ID. Everything about a card follows from its index: CreateCard walks through
 * the lists of roles, favorites, branches, projectiles and skills with remainders, so the same ID
 * gets the same card in each run while these lists stay unchanged. Ids only calculates the IDs;
 * the cards exist in the masters after Register.
 */
using System.Globalization;
using Google.FlatBuffers;

namespace Tovari.Battles;

/// <summary>Artificial cards with all roles, branches and skills that cards can have, including those that no card of the game has yet.</summary>
public static class GeneratedCards
{
    /// <summary>
    /// Besides being the start of the ID range, this card is the marker by which Register
    /// recognizes that its work is done.
    /// </summary>
    public const int FIRST_CARD_ID = 90_000_001;
    private const int FIRST_SKILL_ID = 90_001;

    /// <summary>Makes all IDs end with 01, because the last two digits of an ID are the evolution stage.</summary>
    private const int CARD_ID_DISTANCE = 100;

    /// <summary>Large enough for every role, branch and skill to appear more than once.</summary>
    private const int COUNT = 101;

    /// <summary>Length of <see cref="SkillType.Effects"/> in the master data.</summary>
    private const int EFFECT_COUNT = 7;

    /// <summary>
    /// Held during the whole registration, so that a second thread waits until all cards exist
    /// instead of adding them again or using half of them.
    /// </summary>
    private static readonly Lock registrationLock = new();

    /// <summary>
    /// The order matters, because a card picks its role by position. A new enum value therefore
    /// changes the roles of many existing IDs. The same applies to the three lists below.
    /// </summary>
    private static readonly CardRole[] roles = [.. Enum.GetValues<CardRole>().Except([CardRole.Unset, CardRole.Thief])];
    private static readonly CardBranch[] branches = [.. Enum.GetValues<CardBranch>().Except([CardBranch.None])];
    private static readonly CardFavorite[] favorites = Enum.GetValues<CardFavorite>();
    private static readonly CardProjectileType[] projectiles = Enum.GetValues<CardProjectileType>();

    /// <summary>
    /// The skills with the values of their effects. If IsRange is true, a skill affects not only the card's own units, but also others nearby.
    /// </summary>
    private static readonly (SkillLogicType Logic, bool IsRange, string[] Effects)[] skills =
    [
        (SkillLogicType.AttackUp, false, ["500", "30"]),
        (SkillLogicType.RegeneHp, false, ["500", "50", "20"]),
        (SkillLogicType.RegeneHp, true, ["500", "50", "20", "6"]),
        (SkillLogicType.Cure, false, ["500", "Poison"]),
        (SkillLogicType.MoveUp, false, ["500", "5"]),
        (SkillLogicType.MoveUp, true, ["500", "5", "6"]),
        (SkillLogicType.InvalidTrap, false, ["500", "ALL", "6"]),
        (SkillLogicType.ChangeFavorite, false, ["500", "敵ユニット", "2"]),
        (SkillLogicType.ChangeFavorite, false, ["500", "詰所", "2"]),
        (SkillLogicType.ChangeFavorite, true, ["500", "壁", "2", "6"]),
        (SkillLogicType.ChangeFavorite, true, ["500", "資源施設", "2", "6"]),
        (SkillLogicType.RangeDamage, false, ["300", "4", "10"]),
        (SkillLogicType.RangeAttackUp, true, ["500", "80", "6"]),
        (SkillLogicType.Stopper, false, ["500", "0", "100"]),
        (SkillLogicType.MaxRangeUp, false, ["500", "4"]),
        (SkillLogicType.TargetDamage, false, ["500", "4", "300", "防衛施設", "2", "10"]),
        (SkillLogicType.HealHp, false, ["300"]),
        (SkillLogicType.InvalidWeak, false, ["500", "Fire"]),
        (SkillLogicType.InvalidWeak, true, ["500", "Fire", "6"]),
        (SkillLogicType.DefenceUp, false, ["500", "30"]),
        (SkillLogicType.DefenceUp, true, ["500", "30", "6"]),
        (SkillLogicType.AssaultRangeDamage, false, ["300", "30", "900", "4", "20"]),
        (SkillLogicType.ChangeBattleSide, false, ["500", "10", "全て", "4", "50"]),
        (SkillLogicType.Stealth, false, ["500"]),
        (SkillLogicType.Undying, false, ["300"]),
        (SkillLogicType.Undying, true, ["300", "0", "6"]),
        (SkillLogicType.SelfDamage, false, ["30", "10", "6"]),
        (SkillLogicType.Revival, false, ["10", "4000601", "50", "0.5"]),
        (SkillLogicType.TargetRangeUp, false, ["500", "4"]),
        (SkillLogicType.AttackSpeedUp, false, ["500", "100"]),
        (SkillLogicType.AttackSpeedUp, true, ["500", "100", "6"]),
        (SkillLogicType.InvalidAbnormal, false, ["500", "Poison"]),
        (SkillLogicType.InvalidAbnormal, true, ["500", "Poison", "6"]),
        (SkillLogicType.MultipleLogic, false, [$"{FIRST_SKILL_ID}", $"{FIRST_SKILL_ID + 23}", "", "", "", "", ""]),
    ];

    /// <summary>
    /// Runs from 90,000,001 for index 0 to 90,010,001 for index 100. The additional cards that
    /// Register creates for Necromancer and Parasite aren't included.
    /// </summary>
    public static IEnumerable<int> Ids => Enumerable.Range(0, COUNT).Select(static index => FIRST_CARD_ID + index * CARD_ID_DISTANCE);

    /// <summary>Adds the cards and skills to the masters if they are missing.</summary>
    public static void Register()
    {
        lock (registrationLock)
        {
            // Checked inside the lock, because another thread may have finished the registration
            // while this one was waiting.
            if (Master<CardType>.Exists(FIRST_CARD_ID))
                return;
            // A skill's ID is its position in the list plus 90,001. MultipleLogic relies on this:
            // its effects name positions 0 (AttackUp) and 23 (Stealth), so inserting a skill
            // before position 23 requires changing that number.
            foreach (var (index, (logic, isRange, effects)) in skills.Index())
                Master<SkillType>.Add(FIRST_SKILL_ID + index, CreateSkill(FIRST_SKILL_ID + index, logic, isRange, effects));
            // The first card is added last, because its existence indicates that all others exist.
            for (var index = COUNT - 1; index >= 0; index--)
            {
                // Index 3, for example, gives 90,000,301.
                var id = FIRST_CARD_ID + index * CARD_ID_DISTANCE;
                // These two roles need a second card for the units they summon, at a fixed
                // distance from their own ID. It is built with index 0 and thus has the first
                // role, branch and skill. Adding it before its owner ensures that no registered
                // owner lacks it.
                if (roles[index % roles.Length] is CardRole.Necromancer or CardRole.Parasite)
                    Master<CardType>.Add(id + CardTypeExtension.SUMMON_ID_MOD, CreateCard(id + CardTypeExtension.SUMMON_ID_MOD, 0));
                // Uses the same index for the ID and the properties, so a failing card can be
                // traced back: (ID − 90,000,001) / 100 is the index.
                Master<CardType>.Add(id, CreateCard(id, index));
            }
        }
    }

    /// <summary>
    /// Builds a card in the binary format of the master data, since a card is only a view of such a
    /// buffer. The ID is separate from the index because summoned cards have an ID outside the
    /// normal sequence.
    /// </summary>
    private static CardType CreateCard(int id, int index)
    {
        // The remainders let each list start over at its end. With 34 skills, index 35 has skill
        // 90,002 again, and 101 cards are just enough to use the last skill twice, at indexes 33
        // and 67.
        var (role, favorite) = (roles[index % roles.Length], favorites[index % favorites.Length]);
        // Avoids combinations of role and favorite that the content builder rejects.
        if (role == CardRole.ElementChanger || role == CardRole.WallJumper && favorite == CardFavorite.Wall)
            favorite = CardFavorite.DefenceBuilding;
        // Half the index makes two neighbouring cards share a projectile, so it changes at a
        // different pace than the role. Healers are an exception and always get a shell.
        var projectile = role == CardRole.Healer ? CardProjectileType.Shell : projectiles[index / 2 % projectiles.Length];
        // Cards without a projectile only reach the next cell; others reach 2 to 9 cells, such as
        // 2 + 13 % 8 = 7 for index 13. The minimum range, used by each eleventh card, is half of
        // this and therefore stays below the maximum.
        var reach = projectile == CardProjectileType.None ? 1 : 2 + index % 8;
        // FlatBuffers doesn't allow strings or vectors to be created while a table is being built.
        // The name is therefore created first, and the vectors are created as arguments, which C#
        // evaluates before CreateCardType starts the table.
        var builder = new FlatBufferBuilder(256);
        var name = builder.CreateString($"{id}");
        int[] health = [560, 620, 680, 740], ability = [44, 48, 52, 56];
        CardType.FinishCardTypeBuffer(builder, CardType.CreateCardType(builder, id: id, symbol: name, nameShort: name, name: name, role: role, favorite: favorite,
            branch: branches[index % branches.Length], skillId: FIRST_SKILL_ID + index % skills.Length, projectileType: projectile, maxRange: reach,
            minRange: index % 11 == 10 ? reach / 2 : 0, targetRange: index % 5 == 4 ? 2 : 0, target: CardTarget.Both, isFlyable: index % 6 == 5 && role != CardRole.Poisoner,
            isBattleContinueElement: true, abilityWait: 50, abilityStartup: 10, velocity: 8 + index % 10, maxLv: 20, initialHp: 200, maxHp: 500,
            initialAbility: 20, maxAbility: 40, initialSubAbility: 10, maxSubAbility: 20, subAbilityRange: index % 4, subAbilityTargetRange: 4,
            unitTotalCount: 2 + index % 4, unitCountPerLine: 2, initialMana: 60, expCoefficient: 2560, tier: 1, isReleased: true,
            extendedMaxHpArray: CardType.CreateExtendedMaxHpArrayVector(builder, health),
            extendedMaxAbilityArray: CardType.CreateExtendedMaxAbilityArrayVector(builder, ability),
            extendedMaxSubAbilityArray: CardType.CreateExtendedMaxSubAbilityArrayVector(builder, ability),
            extendedMaxStrengthArray: CardType.CreateExtendedMaxStrengthArrayVector(builder, ability)));
        // Copies the used part of the builder's buffer, and the card reads its values from this
        // copy.
        return Table.GetRootAsCardType<CardType>(new ByteBuffer(builder.SizedByteArray()));
    }

    /// <summary>
    /// Needs at most EFFECT_COUNT effects; with more, the negative repeat count throws an
    /// exception.
    /// </summary>
    private static SkillType CreateSkill(int id, SkillLogicType logic, bool isRange, string[] effects)
    {
        // MultipleLogic ignores empty parameters, but would take 0 for the ID of a skill.
        var filler = logic == SkillLogicType.MultipleLogic ? "" : "0";
        // Pads the list to seven entries, because skills of the master data have that length.
        // RegeneHp with three values gets four zeros, for example.
        string[] all = [.. effects, .. Enumerable.Repeat(filler, EFFECT_COUNT - effects.Length)];
        // Effects keep their text, and numbers are also stored as fixed point with two decimals:
        // "0.5" becomes 50 and then 50 / 100. Words such as "Poison" and empty texts become zero
        // there. Odd IDs get IsEnableAfterSummon = false and even ones true, so both cases occur.
        return new SkillType(logic)
        {
            Id = id,
            SkillKind = SkillKind.SecretPlan,
            EffectTarget = isRange ? SkillTargetType.OwnAndOwnAround : SkillTargetType.Own,
            CostByGauge = 1,
            CanInvalidSkill = true,
            IsEnableAfterSummon = id % 2 == 0,
            TargetFinder = new SkillTargetFinder(new SkillTargetFinderConditionAll()),
            Effects = all,
            EffectsToFixedPoint = Array.ConvertAll(all, static text => decimal.TryParse(text, CultureInfo.InvariantCulture, out var number) ? FixedPoint.Create((int)(number * 100)) / 100 : FixedPoint.ZERO),
            LevelUpRates = new FixedPoint[EFFECT_COUNT],
            EffectConditions = [new SkillEffectCondition(), new SkillEffectCondition()],
        };
    }
}
