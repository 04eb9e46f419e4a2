/*
 * Checks the cards for broken ids, growth, battle values and evolution data. Run first makes sure
 * that the cards named in the code exist, then sends each card through one helper per subject, and
 * CheckBattle passes it on to CheckRole. The helpers don't depend on each other's results, so a
 * card can get several reports in one run. Ids are read as the symbol times 100 plus the evolution
 * stage, and several lookups are built on that.
 */
namespace Tovari.Content;

internal static class CardChecks
{
    /// <summary>
    /// The length that each of the four arrays of extended maximums must have.
    /// </summary>
    private const int LimitBreakCount = 4;
    private const int MaxRange = 31;
    private const int MaxVelocity = 99;

    /// <summary>Attack values must be lower. Otherwise they can overflow, because explosions multiply them by 50.</summary>
    private const int AttackLimit = 160_000;

    /// <summary>Added to a card's id to get the id of the card that its units summon.</summary>
    private const int SummonedIdOffset = 9_900_000;

    /// <summary>
    /// The cards that the code refers to by id: the first card, the first reinforcements, the tutorial's cards, and the default picture of a stage.
    /// </summary>
    private static readonly int[] RequiredIds =
        [StartingBaseChecks.FirstCardId, 9100101, 5000101, 5000201, 4001604, 9000004, 9200104, 9200204, 9100204, 9200301];

    public static void Run(MasterRegistry registry)
    {
        // These are reported for the table, because a missing card has no entry of its own.
        foreach (var id in RequiredIds.Where(id => !Master<CardType>.Exists(id)))
            registry.ReportTableMistake(nameof(CardType), $"The game's code uses the card {id}, which is missing");
        foreach (var (card, entry) in registry.All<CardType>())
        {
            CheckId(card, entry);
            CheckGrowth(card, entry);
            CheckBattle(card, entry);
            CheckEvolution(card, entry);
            if (!Master<TierType>.Exists(card.Tier))
                entry.Report(nameof(card.Tier), $"There is no tier {card.Tier}");
        }
    }

    private static void CheckId(CardType card, MasterEntry entry)
    {
        // Compared as numbers: card 5000102 needs the symbol 50001. An empty symbol, or one that
        // isn't a number, fails to parse and is reported too.
        if (!int.TryParse(card.Symbol, out var symbol) || symbol != card.Id / 100)
            entry.Report(nameof(card.Symbol), $"Must be {card.Id / 100}, the card's id without the last two digits");
        // Looks back only one stage. As each card does the same, a gap anywhere in the chain is
        // reported by the card right after it.
        if (card.Id % 100 != 1 && !Master<CardType>.Exists(card.Id - 1))
            entry.Report(nameof(card.Id), $"Evolution stage {card.Id % 100 - 1} of this card is missing");
    }

    private static void CheckGrowth(CardType card, MasterEntry entry)
    {
        if (card.MaxLv < 1)
            entry.Report(nameof(card.MaxLv), "Must be at least 1, the level of a new card");
        // The names are written out because they belong to the report, while the lengths come from
        // separate properties.
        foreach (var (field, length) in new[]
        {
            ("ExtendedMaxHpArray", card.ExtendedMaxHpArrayLength),
            ("ExtendedMaxAbilityArray", card.ExtendedMaxAbilityArrayLength),
            ("ExtendedMaxSubAbilityArray", card.ExtendedMaxSubAbilityArrayLength),
            ("ExtendedMaxStrengthArray", card.ExtendedMaxStrengthArrayLength),
        })
        {
            if (length != LimitBreakCount)
                entry.Report(field, $"Must contain {LimitBreakCount} values, one for each limit break");
        }
        // Only hit points and ability are compared step by step. For the other two arrays just the
        // length is checked.
        CheckLimitBreaks(card, entry, "ExtendedMaxHpArray", card.InitialHp, card.MaxHp, card.ExtendedMaxHpArrayLength, card.GetExtendedMaxHpArray);
        CheckLimitBreaks(card, entry, "ExtendedMaxAbilityArray", card.InitialAbility, card.MaxAbility, card.ExtendedMaxAbilityArrayLength, card.GetExtendedMaxAbilityArray);
    }

    /// <summary>
    /// Checks that each limit break raises the maximum of a value, such as hit points, at least as much as five levels do on average. A limit break
    /// allows five more levels.
    /// </summary>
    private static void CheckLimitBreaks(CardType card, MasterEntry entry, string field, int initial, int max, int extendedMaxCount, Func<int, int> getExtendedMax)
    {
        // With 100 hit points at first, 500 at most and a MaxLv of 40, this is 400 * 5 / 39 = 51,
        // rounded down. Multiplying before dividing keeps the rounding small. A MaxLv of 1 would
        // divide by zero, so the increase is then 0, and a limit break merely must not lower the
        // maximum.
        var minIncrease = card.MaxLv > 1 ? (max - initial) * Card.EXTENSION_LV_BY_LIMIT_BREAK / (card.MaxLv - 1) : 0;
        // The step reads the current value as the next previous one and only then raises i. With a
        // maximum of 500 and extended values of 551 and 602, the differences are 51 and 51. The
        // loop ends at the real length of the array, so an array of the wrong length can be read
        // as well.
        for (var (i, previousValue) = (0, max); i < extendedMaxCount; previousValue = getExtendedMax(i++))
        {
            if (getExtendedMax(i) - previousValue < minIncrease)
                entry.Report(field, $"Each limit break must add at least {minIncrease}, because it allows {Card.EXTENSION_LV_BY_LIMIT_BREAK} more levels, which add that much on average");
        }
    }

    private static void CheckBattle(CardType card, MasterEntry entry)
    {
        if (card.InitialHp < 1)
            entry.Report(nameof(card.InitialHp), "Must be at least 1. Otherwise the units are dead from the start.");
        if (card.AbilityWait < 1)
            entry.Report(nameof(card.AbilityWait), "The time between two attacks must be at least 1");
        // With an InitialMana of 3, a card may have one to three units. With 0, no count is valid
        // and the card is always reported.
        if (card.UnitTotalCount < 1 || card.UnitTotalCount > card.InitialMana)
            entry.Report(nameof(card.UnitTotalCount), $"Must be from 1 to {card.InitialMana}, because each unit costs at least 1 mana");
        if (card.Velocity is < 1 or > MaxVelocity)
            entry.Report(nameof(card.Velocity), $"Must be from 1 to {MaxVelocity}");
        // A TargetRange of 2 gives a range of 1, the smallest that passes.
        var range = card.MaxRange == 0 ? card.TargetRange - 1 : card.MaxRange;
        // MinRange may equal the range.
        if (range is < 1 or > MaxRange || card.MinRange > range)
            entry.Report(nameof(card.MaxRange), $"Must be from 1 to {MaxRange}, and not less than MinRange. If it is 0, TargetRange - 1 is used instead, and must be within these limits.");
        // The larger of the two counts, since either one can be the attack value that gets
        // multiplied. 159,999 is the highest that passes.
        if (Math.Max(card.MaxAbility, card.InitialAbility) >= AttackLimit)
            entry.Report(nameof(card.MaxAbility), $"Must be less than {AttackLimit}, and so must InitialAbility. Higher values can overflow, because explosions multiply them by 50.");
        CheckRole(card, entry);
    }

    private static void CheckRole(CardType card, MasterEntry entry)
    {
        if (card.Role is CardRole.Unset or CardRole.Thief)
            entry.Report(nameof(card.Role), $"There is no behaviour for units with the role {card.Role}");
        if (card.Role == CardRole.ElementChanger && card.Favorite != CardFavorite.DefenceBuilding)
            entry.Report(nameof(card.Favorite), "Must be DefenceBuilding for cards with the role ElementChanger");
        if (card.Role == CardRole.WallJumper && card.Favorite == CardFavorite.Wall)
            entry.Report(nameof(card.Favorite), "Must not be Wall for cards with the role WallJumper");
        if (card.Role == CardRole.Healer && card.ProjectileType == CardProjectileType.None)
            entry.Report(nameof(card.ProjectileType), "Must not be None for healers, because they heal with projectiles");
        if (card.Role == CardRole.Poisoner && card.IsFlyable)
            entry.Report(nameof(card.IsFlyable), "Must be \"no\" for poisoners, because their path is always on the ground");
        if (card.Branch == CardBranch.Berserker && card.InitialSubAbility < 1)
            entry.Report(nameof(card.InitialSubAbility), "Must be at least 1 for berserkers. It is the percentage by which they get stronger and faster when they are hurt.");
        // The pattern with both roles is evaluated before the &&, so the lookup applies to
        // necromancers and parasites alike. Card 101, for example, would summon units of card
        // 9900101.
        if (card.Role is CardRole.Necromancer or CardRole.Parasite && !Master<CardType>.Exists(card.Id + SummonedIdOffset))
            entry.Report(nameof(card.Role), $"Cards with this role summon units of the card {card.Id + SummonedIdOffset}, which is missing");
    }

    /// <summary>
    /// The quest and the materials are checked separately. A quest id of -1 skips the lookup, and a
    /// card without evolution materials passes the loop untouched.
    /// </summary>
    private static void CheckEvolution(CardType card, MasterEntry entry)
    {
        // A missing value is read as 0, which is the id of a quest.
        if (!entry.HasField(nameof(card.EvolutionQuestId)) || (card.EvolutionQuestId >= 0 && !Master<QuestMaster>.Exists(card.EvolutionQuestId)))
            entry.Report(nameof(card.EvolutionQuestId), "Must be the id of a quest, or -1 for none");
        for (var i = 0; i < card.EvolutionMaterialsLength; i++)
        {
            if (!Master<EvolutionMaterialType>.Exists(card.GetEvolutionMaterials(i)))
                entry.Report("EvolutionMaterials", $"There is no evolution material {card.GetEvolutionMaterials(i)}");
        }
    }
}
