namespace Tovari;

/// <summary>
/// Values that are derived from a card's master record. The evolution stages of a card have consecutive ids, whose last two digits count
/// from 01.
/// </summary>
public static partial class CardTypeExtension
{
    /// <summary>Added to the id of the summoner's card type to get that of the summoned units.</summary>
    public const int SUMMON_ID_MOD = 9900000;

    public const int MAX_LIMIT_BREAK_MATERIAL_COUNT = 10;
    public const int CONSTANT_REINFORCEMENT_UNIT_COUNT = 1;

    private const int IDS_PER_CARD = 100;
    private const int MAX_RANGE = 31;

    /// <summary>Name of the supply troops: cards that players use up to give other cards experience.</summary>
    private const string EXP_CARD_NAME = "補給部隊";

    public static int EvolutionLevel(this CardType type) => type.Id % IDS_PER_CARD;

    public static int FirstCardTypeId(this CardType type) => type.Id - type.Id % IDS_PER_CARD + 1;

    public static bool IsFirstEvolution(this CardType type) => type.FirstCardTypeId() == type.Id;

    public static CardType FirstCardType(this CardType type) => type.IsFirstEvolution() ? type : Master<CardType>.Get(type.FirstCardTypeId());

    public static CardType? NextCardType(this CardType type) => Master<CardType>.GetOrDefault(type.Id + 1);

    public static CardType? PrevCardType(this CardType type) => Master<CardType>.GetOrDefault(type.Id - 1);

    public static bool IsFinalEvolution(this CardType type) => type.NextCardType() == null;

    public static CardType FinalCardType(this CardType type)
    {
        while (type.NextCardType() is { } next)
            type = next;
        return type;
    }

    /// <summary>Returns all evolution stages of the card, starting with the first.</summary>
    public static List<CardType> Evolutions(this CardType type)
    {
        var stages = new List<CardType>();
        for (var stage = type.FirstCardType(); stage != null; stage = stage.NextCardType())
            stages.Add(stage);
        return stages;
    }

    public static CardType GetByEvolutionLevel(this CardType type, int level) => Master<CardType>.Get(type.FirstCardTypeId() + level - 1);

    /// <summary>Returns how many of each material the next evolution needs.</summary>
    public static Dictionary<EvolutionMaterialType, int> GetEvolutionMaterialTypes(this CardType type) => CountMaterials<EvolutionMaterialType>(type);

    /// <summary>Like <see cref="GetEvolutionMaterialTypes"/>, but interprets the material ids as ids of cards.</summary>
    public static Dictionary<CardType, int> GetEvolutionMaterialCardTypes(this CardType type) => CountMaterials<CardType>(type);

    public static Pair<ResourceType, int> GetEvolutionResource(this CardType type) => new(ResourceType.Milk, type.EvolutionMilkValue);

    public static LevelProportionalValue Hp(this CardType type) =>
        CreateCurve(type, type.InitialHp, type.MaxHp, type.GetExtendedMaxHpArrayBytes());

    public static LevelProportionalValue Strength(this CardType type) =>
        CreateCurve(type, type.InitialStrength, type.MaxStrength, type.GetExtendedMaxStrengthArrayBytes());

    public static LevelProportionalValue AbilityValue(this CardType type) =>
        CreateCurve(type, type.InitialAbility, type.MaxAbility, type.GetExtendedMaxAbilityArrayBytes());

    public static LevelProportionalValue SubAbilityValue(this CardType type) =>
        CreateCurve(type, type.InitialSubAbility, type.MaxSubAbility, type.GetExtendedMaxSubAbilityArrayBytes());

    /// <summary>Returns the range of the card's units without buffs, in cells.</summary>
    public static int ActualMaxRange(this CardType type) => Math.Min(type.MaxRange != 0 ? type.MaxRange : type.TargetRange - 1, MAX_RANGE);

    public static CardElement GetPathFinderCardElement(this CardType type) => type.Role == CardRole.ElementChanger ? type.Element : CardElement.None;

    /// <summary>Returns the mana cost of a single unit, rounded up.</summary>
    public static int GetUnitCost(this CardType type) => (type.InitialMana + type.UnitTotalCount - 1) / type.UnitTotalCount;

    public static int GetMaxReinforcementUnitCount(this CardType type) => type.UnitTotalCount;

    public static bool CanDealDamage(this CardType type) => RoleData.Get(type.Role).CanDealDamage;

    public static bool IsBuffTarget(this CardType type) => RoleData.Get(type.Role).IsBuffTarget;

    /// <summary>Returns whether the card's units create further units.</summary>
    public static bool HasChildren(this CardType type) => type.Role is CardRole.Necromancer or CardRole.Parasite;

    public static bool IsTargetable(this CardType type, bool isTargetFlying) =>
        (type.Target & (isTargetFlying ? CardTarget.Air : CardTarget.Surface)) != 0;

    /// <summary>Returns whether the card's units are weak to a kind of damage. Rams, catapults and mounted troops are weak to fire.</summary>
    public static bool CheckWeakType(this CardType type, WeakType? weak) =>
        weak == WeakType.Fire && type.Branch is CardBranch.Ram or CardBranch.Cavalry or CardBranch.ArcheryCavalry or CardBranch.Catapult
            or CardBranch.WarElephant or CardBranch.HeavyCavalry;

    public static bool HasSkill(this CardType type) => true;

    public static SkillType? SkillType(this CardType type) => Master<SkillType>.GetOrDefault(type.SkillId);

    /// <summary>Returns one letter s for each star of the rarity. The font <c>VKFont_Stars</c> shows the letters as stars.</summary>
    public static string RarityStar(this CardType type) => new('s', (int)type.Rarity + 1);

    public static string RarityLabelName(this CardType type) => $"s{(int)type.Rarity + 1}";

    public static string CardFrameName(this CardType type) => type.Rarity switch
    {
        CardRarity.R => "frame_silver2",
        CardRarity.SR => "frame_gold_2",
        CardRarity.SSR => "frame_gold2_2",
        _ => "frame_bronze2",
    };

    public static string CardSquareFrameName(this CardType type) => type.Rarity switch
    {
        CardRarity.R => "frame_100x100_silver",
        CardRarity.SR => "frame_100x100_gold",
        CardRarity.SSR => "frame_100x100_gold2",
        _ => "frame_100x100_bronze",
    };

    public static string EmptyThumbnailImagePath => "UI/Images/Textures/Common/Black.png";

    public static bool HasAbilityValueDescription(this CardType type) =>
        !string.IsNullOrEmpty(type.AbilityValueDescription) && type.Role != CardRole.Stopper;

    public static bool HasSubAbilityValueDescription(this CardType type) => !string.IsNullOrEmpty(type.SubAbilityValueDescription);

    public static string AbilityWaitToSecond(this CardType type) => (type.AbilityWait * 0.02f).ToString();

    public static bool IsExpCard(this CardType type) => type.NameShort == EXP_CARD_NAME;

    public static int BranchAndRarityId(this CardType type) => CreateBranchAndRarityId(type.Branch, type.Rarity);

    public static int CreateBranchAndRarityId(CardBranch branch, CardRarity rarity) => (int)branch * 100 + (int)rarity;

    public static DateTime GetReleaseDateTime(this CardType type) => Master<TierType>.Get(type.Tier).GetReleaseDate();

    public static bool GetIsReleased(this CardType type, DateTime serverTime) => type.GetReleaseDateTime() <= serverTime;

    public static bool GetIsReleased(this CardType type) => type.GetIsReleased(TimeService.GetCurrentServerTime());

    public static List<CardType> GetReleasedCardTypes(DateTime serverTime) =>
        Master<CardType>.GetList().FindAll(type => type.IsReleased && type.GetIsReleased(serverTime));

    public static DateTime GetNextReleaseDateTime(DateTime serverTime) => TierType.GetNextReleaseDate(serverTime);

    private static Dictionary<T, int> CountMaterials<T>(CardType type) where T : class
    {
        var counts = new Dictionary<T, int>();
        for (var i = 0; i < type.EvolutionMaterialsLength; i++)
        {
            var material = Master<T>.Get(type.GetEvolutionMaterials(i));
            counts[material] = counts.GetValueOrDefault(material) + 1;
        }
        return counts;
    }

    private static LevelProportionalValue CreateCurve(CardType type, int initValue, int maxValue, ArraySegment<byte>? extensions) =>
        new(type.MaxLv, initValue, maxValue, Card.EXTENSION_LV_BY_LIMIT_BREAK, FlatArray.ToNumbers<int>(extensions));
}
