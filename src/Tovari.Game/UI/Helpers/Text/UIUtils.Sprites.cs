/*
 * Turns game values such as roles, ranks, resources and rarities into the names of sprites, mostly
 * through switches over an enum. A few methods go further and write the name into a SpriteWidget
 * themselves. Values without a picture are handled in three ways, which callers must know: some
 * methods return an empty string, some fall back to a common picture, and some throw an
 * ArgumentException. League and tournament classes have no pictures of their own; they are first
 * converted to a RankType and then share the rank's pictures. The two tables of names are indexed
 * by number, so the order of their entries matters.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Returns the names of sprites, such as the icon of a resource or the frame of a card.</summary>
public static partial class UIUtils
{
    /// <summary>
    /// Several values may share one picture, so a sprite name can't be turned back into its
    /// IconType: Wheat and Mana look the same, and so do Target and Stop.
    /// </summary>
    public enum IconType
    {
        None,
        Gems,
        Gems_L,
        Gold,
        Wheat,
        Milk,
        Mana,
        Time,
        Hp,
        Attack,
        Attack_Type,
        Target,
        Range,
        Magic,
        Barracks,
        Reload,
        Move,
        Poison,
        Heal,
        Stop,
        Zombie,
        Attack_Up,
        Move_Up,
    }

    /// <summary>The endings of the icons' names, in the order of <see cref="CardBranch"/>.</summary>
    private static readonly string[] BranchIconSuffixes =
    [
        "", "Fighter", "Archer", "HeavyFighter", "Bandit", "Ram", "Cavalry", "Marchery", "Medic", "Sling", "WarElephant", "Mage",
        "Berserker", "HeavyCavalry",
    ];

    /// <summary>
    /// The index is the location id, so id 3 is "exp_wheat01". Inserting or removing an entry in
    /// the middle shifts the pictures of the later locations. GetExploreSpriteName takes its upper
    /// limit from the length, so a name added at the end makes one more id valid.
    /// </summary>
    private static readonly string[] ExploreSpriteNames =
        ["exp_castle", "exp_remains", "exp_grassland", "exp_wheat01", "exp_dungeon", "exp_fcountry01"];

    /// <summary>
    /// None, and a value without an arm, gives an empty string with no warning. A new IconType
    /// therefore stays without a picture until it is added here.
    /// </summary>
    public static string IconTypeToSpriteName(IconType type) => type switch
    {
        IconType.Gems => "stone_icon",
        IconType.Gems_L => "mahouseki-L",
        IconType.Gold => "icon_gold",
        IconType.Wheat or IconType.Mana => "icon_wheat",
        IconType.Milk => "icon_milk",
        IconType.Time => "icon_time",
        IconType.Hp => "mini_hp",
        IconType.Attack => "mini_attack",
        IconType.Attack_Type => "mini_attack_type",
        IconType.Target or IconType.Stop => "mini_target",
        IconType.Range => "mini_range",
        IconType.Magic => "mini_magic",
        IconType.Barracks => "mini_barracks",
        IconType.Reload => "mini_reload",
        IconType.Move => "mini_move",
        IconType.Poison => "mini_poison",
        IconType.Heal => "mini_heal",
        IconType.Zombie => "mini_necromancer",
        IconType.Attack_Up => "mini_attack_up",
        IconType.Move_Up => "mini_move_up",
        _ => "",
    };

    /// <summary>
    /// Resources other than these four become None, which IconTypeToSpriteName then turns into an
    /// empty string.
    /// </summary>
    public static IconType ResourceTypeToIconTypee(ResourceType type) => type switch
    {
        ResourceType.Gold => IconType.Gold,
        ResourceType.Wheat => IconType.Wheat,
        ResourceType.Gems => IconType.Gems,
        ResourceType.Milk => IconType.Milk,
        _ => IconType.None,
    };

    /// <summary>
    /// Takes the name from the ResourceKind, not from IconTypeToSpriteName, so a picture changed in
    /// one of them doesn't change in the other. Empty if no kind is found or the kind has no icon.
    /// </summary>
    public static string ResourceTypeToSpriteName(ResourceType type) => ResourceKind.Find(type)?.Icon ?? "";

    /// <summary>Returns the large icon of a resource, as shown for rewards.</summary>
    public static string ResourceTypeToBattleRewardIconName(ResourceType type) => RewardResource.ResourceTypeToBattleRewardIconName(type);

    /// <summary>
    /// Picks the icon for a spell's first value. A Rage spell has "mini_attack_up" here and
    /// "mini_move_up" for its second value, see IconTypeToSpriteNameBySpellSubParam.
    /// </summary>
    public static string IconTypeToSpriteNameBySpellParam(SpellLogicType type) => type switch
    {
        SpellLogicType.Heal => "mini_heal",
        SpellLogicType.Rage => "mini_attack_up",
        _ => "mini_magic",
    };

    public static string IconTypeToSpriteNameBySpellSubParam(SpellLogicType type) => type == SpellLogicType.Rage ? "mini_move_up" : "mini_magic";

    /// <summary>
    /// A role without an arm throws, unlike an unknown IconType, so a new role must be added here
    /// before a card with it is displayed.
    /// </summary>
    public static string ToSpriteName(CardRole role) => role switch
    {
        CardRole.Attacker or CardRole.Avenger or CardRole.Sweeper or CardRole.WallJumper or CardRole.Parasite or CardRole.AssaultAttacker
            => "skill_attack",
        CardRole.WallBreaker or CardRole.AreaBreaker => "skill_destroy",
        CardRole.AttackRaiser => "skill_power_speed",
        CardRole.AttackWaitReducer => "skill_speed_up",
        CardRole.Thief => "skill_resource_attack",
        CardRole.Stopper => "skill_stop",
        CardRole.Healer => "skill_heal",
        CardRole.Poisoner => "skill_poizon",
        CardRole.Charm => "skill_charm",
        CardRole.ElementChanger => "skill_type_change",
        CardRole.Necromancer => "skill_zombie",
        CardRole.DamageInvalidator => "skill_invalid_damage",
        _ => throw new ArgumentException("不明なrole : " + role),
    };

    public static string EvolutionLevelSpriteName(bool isActive) => isActive ? "card_evo_1" : "card_evo_0";

    /// <summary>Highlights the marks "EvolutionMark1", "EvolutionMark2" … up to the given level.</summary>
    public static void UpdateEvolutionLevelSprites(SceneObject parent, int level)
    {
        // The scene decides how many marks there are: the loop ends at the first number without a
        // widget, so a gap in the numbering would hide the later marks from it. With four marks
        // and level 2, marks 1 and 2 are highlighted and 3 and 4 are reset.
        for (var i = 1; parent.GetComponentInNamedChild<SpriteWidget>("EvolutionMark" + i) is { } mark; i++)
            mark.SpriteName = EvolutionLevelSpriteName(i <= level);
    }

    /// <summary>Returns the picture for one of the stars of a battle.</summary>
    public static string GetStarSpriteName(bool isWon) => isWon ? "quest_star_on" : "quest_star_off";

    /// <summary>
    /// Fills the stars in the order of the array. With three stars and a count of 2, the first two
    /// are on and the third is off. Lost stars are written too, so a reused widget doesn't keep an
    /// earlier result. A count of zero or less turns all off, one above the length turns all on.
    /// </summary>
    public static void UpdateStarSprites(SpriteWidget[] stars, int wonCount)
    {
        for (var i = 0; i < stars.Length; i++)
            stars[i].SpriteName = GetStarSpriteName(i < wonCount);
    }

    /// <summary>
    /// The level isn't padded here, but has two digits in ToFaceSpriteName: level 3 gives
    /// "card_evo_small_3" and a face ending in "_03_face".
    /// </summary>
    public static string ToEvolutionLevelSmallSpriteName(CardType type) => "card_evo_small_" + type.EvolutionLevel();

    public static string ToFaceSpriteName(CardType type) => $"{type.Symbol}_{type.EvolutionLevel():D2}_face";

    /// <summary>
    /// The name of the enum member is itself the sprite name, so renaming a member changes the
    /// picture that is looked up. Spells with the same logic type share a face.
    /// </summary>
    public static string ToFaceSpriteName(SpellType type) => type.SpellLogicType.ToString();

    /// <summary>
    /// Rarities without an arm, SSR among them, have no background and give an empty string.
    /// </summary>
    public static string ToBackGroundFaceSpriteName(CardType type) => type.Rarity switch
    {
        CardRarity.C or CardRarity.UC => "100x100_N",
        CardRarity.R => "100x100_R",
        CardRarity.SR => "100x100_SR",
        _ => "",
    };

    /// <summary>
    /// Returns the tint for a card's frame. Common and uncommon cards have the same frame picture, which is made brighter for uncommon ones.
    /// </summary>
    public static Color GetFrameTint(CardType? type) => type?.Rarity == CardRarity.UC ? new Color(1.4f, 1.4f, 1.15f) : Color.White;

    /// <summary>
    /// Sets the picture and the colour together, because the brighter tint is what tells uncommon
    /// cards from common ones. Writing the colour for other rarities as well clears the tint that a
    /// reused widget may have from an uncommon card.
    /// </summary>
    public static void SetFrame(SpriteWidget frame, CardType type)
        => (frame.SpriteName, frame.Color) = (type.CardFrameName(), Color.Neutral * GetFrameTint(type));

    public static string ToSquareFrameName(SpellType type) => "frame_magic";

    /// <summary>
    /// The compiler chooses the overload by the declared type of the argument. A material held in a
    /// variable of type object gets "item_frame" instead of the frame for its rarity.
    /// </summary>
    public static string SquareFrameName(EvolutionMaterialType type) => GetMaterialFrameName(type.Rarity);

    public static string SquareFrameName(LimitBreakingMaterialType type) => GetMaterialFrameName(type.Rarity);

    /// <summary>Returns the frame for all items and rewards that have no overload of their own.</summary>
    public static string SquareFrameName(object type) => "item_frame";

    /// <summary>
    /// The numbers belong to the pictures and are written out here, so reordering CardElement
    /// doesn't affect them. Other values throw.
    /// </summary>
    public static string ToElementSpriteName(CardElement element) => element switch
    {
        CardElement.Fire => "type1",
        CardElement.Forest => "type2",
        CardElement.Water => "type3",
        CardElement.Holy => "type4",
        CardElement.Dark => "type5",
        _ => throw new ArgumentException("未定義 " + element),
    };

    /// <summary>
    /// A rank without a title number falls back to 1 and so gets "icon_rank01" instead of an
    /// exception. The zero is fixed text, so the names fit only numbers with one digit.
    /// </summary>
    public static string GetRankSpriteName(RankType rank) => "icon_rank0" + (NameUtils.GetTitleNumber(rank) ?? 1);

    /// <summary>
    /// Appends to the large name without an underscore, such as "icon_rank03mini" for title number
    /// 3.
    /// </summary>
    public static string GetSmallRankSpriteName(RankType rank) => GetRankSpriteName(rank) + "mini";

    /// <summary>Returns the picture for the number after the rank's title. Empty for the highest rank, which has no number.</summary>
    public static string GetRankSpriteNum(RankType rank) => rank == RankType.Emperor ? "" : "icon_rank_num0" + (NameUtils.GetStepNumber(rank) ?? 1);

    /// <summary>Returns the text that shows how the rank's title is pronounced. It is empty for all ranks.</summary>
    /// <exception cref="ArgumentException">The value isn't a rank.</exception>
    public static string ToDisplayRubyName(RankType rank) => NameUtils.GetTitleNumber(rank) != null ? "" : throw new ArgumentException("未定義 " + rank);

    public static string GetClassSpriteName(LeagueClass value) => GetRankSpriteName(NameUtils.ToRank(value));

    public static string GetClassSpriteName(TournamentClass value) => GetRankSpriteName(NameUtils.ToRank(value));

    public static string GetClassMiniSpriteName(LeagueClass value) => GetSmallRankSpriteName(NameUtils.ToRank(value));

    public static string GetClassMiniSpriteName(TournamentClass value) => GetSmallRankSpriteName(NameUtils.ToRank(value));

    /// <summary>
    /// A class without a step number gives an empty string, whereas GetRankSpriteNum falls back to
    /// 1 for ranks other than Emperor. Step 2 gives "icon_rank_num02".
    /// </summary>
    public static string GetClassSpriteNum(LeagueClass value)
        => NameUtils.GetStepNumber(NameUtils.ToRank(value)) is { } step ? "icon_rank_num0" + step : "";

    /// <summary>
    /// The cast keeps the numeric value, so this relies on both enums giving the same number to
    /// matching classes. The other tournament overloads call NameUtils.ToRank directly and don't
    /// depend on that.
    /// </summary>
    public static string GetClassSpriteNum(TournamentClass value) => GetClassSpriteNum((LeagueClass)value);

    /// <summary>
    /// Only places 1 to 3 have a ribbon. Other places log a warning and give an empty string, so
    /// callers should check the place first if lower ones are normal for them.
    /// </summary>
    public static string GetLeagueRibbonSpriteName(int order)
    {
        switch (order)
        {
            case 1:
                return "league_ribbon_1st";
            case 2:
                return "league_ribbon_2nd";
            case 3:
                return "league_ribbon_3rd";
            default:
                DebugLog.LogWarning("範囲外：" + order);
                return "";
        }
    }

    public static string ToFactionEmblemSpriteName(CardType type) => "faction_" + GetSymbol(type.Influence);

    /// <summary>
    /// The words differ from those in BranchIconSuffixes, such as "elephant" and "WarElephant", so
    /// neither name can be built from the other. A branch without an arm gives an empty string; the
    /// warning is logged only for None.
    /// </summary>
    public static string ToBranchEmblemSpriteName(CardType type)
    {
        WarnIfNoBranch(type);
        return type.Branch switch
        {
            CardBranch.Soldier => "card_type_fighter",
            CardBranch.Archer => "card_type_archer",
            CardBranch.HeavySoldier => "card_type_heavyfighter",
            CardBranch.Bandit => "card_type_bandit",
            CardBranch.Ram => "card_type_ram",
            CardBranch.Cavalry => "card_type_cavalry",
            CardBranch.ArcheryCavalry => "card_type_merchery",
            CardBranch.Medic => "card_type_medic",
            CardBranch.Catapult => "card_type_sling",
            CardBranch.WarElephant => "card_type_elephant",
            CardBranch.Berserker => "card_type_berserker",
            CardBranch.HeavyCavalry => "card_type_heavycavalry",
            _ => "",
        };
    }

    /// <summary>
    /// The range check protects the array access and excludes None. A branch added after
    /// HeavyCavalry needs both a new suffix and a new upper limit here; until then it gives an
    /// empty string.
    /// </summary>
    public static string ToBranchIconSpriteName(CardBranch branch)
        => branch is > CardBranch.None and <= CardBranch.HeavyCavalry ? "icon_battle_type_" + BranchIconSuffixes[(int)branch] : "";

    /// <summary>
    /// Prefer this overload when the card is at hand: it logs the name of a card without a branch,
    /// while the overload for CardBranch returns the empty string silently.
    /// </summary>
    public static string ToBranchIconSpriteName(CardType type)
    {
        WarnIfNoBranch(type);
        return ToBranchIconSpriteName(type.Branch);
    }

    public static string ToEnemyCategoryIconSpriteName(AbilityEnemyCategory category) => category switch
    {
        AbilityEnemyCategory.DefenceBuilding => "icon_enemy_category_defence_building",
        AbilityEnemyCategory.ResourceBuilding => "icon_enemy_category_resource_building",
        AbilityEnemyCategory.Wall => "icon_enemy_category_wall",
        AbilityEnemyCategory.Unit => "icon_enemy_category_unit",
        AbilityEnemyCategory.Castle => "icon_enemy_category_castle",
        _ => "",
    };

    /// <summary>
    /// A second set of pictures for the same categories, with other wording: Unit is "unit" above
    /// but "enemy" here. A new category needs an arm in both methods.
    /// </summary>
    public static string ToEnemyCategoryIconSpriteNameForCardAbility(AbilityEnemyCategory category) => category switch
    {
        AbilityEnemyCategory.DefenceBuilding => "card_ability_attack_defense_facility",
        AbilityEnemyCategory.ResourceBuilding => "card_ability_attack_resource_facility",
        AbilityEnemyCategory.Wall => "card_ability_attack_wall",
        AbilityEnemyCategory.Unit => "card_ability_attack_enemy",
        AbilityEnemyCategory.Castle => "card_ability_attack_castle",
        _ => "",
    };

    public static string ToIconSpriteName(BattleKind kind) => kind switch
    {
        BattleKind.NORMAL => "icon_fight",
        BattleKind.LEAGUE => "icon_leaguepoint",
        _ => "",
    };

    public static string ToIconSpriteName(BattleMode mode) => mode switch
    {
        BattleMode.Multi => "icon_fight",
        BattleMode.League or BattleMode.Tournament => "icon_leaguepoint",
        _ => "",
    };

    /// <summary>
    /// Accepts the same two kinds for which ToIconSpriteName has a picture.
    /// </summary>
    public static bool IsNormalOrLeagueBattle(BattleKind kind) => kind is BattleKind.NORMAL or BattleKind.LEAGUE;

    /// <summary>
    /// Without the check, an undefined value would be formatted as its number and give a name such
    /// as "score_1_99". The invariant lower case keeps the name independent of the device's
    /// language.
    /// </summary>
    public static string ToGaugeIconSpriteName(ScoreEventGrade grade)
        => Enum.IsDefined(grade) ? "score_1_" + grade.ToString().ToLowerInvariant() : "";

    /// <summary>Returns the name of the sprite. It contains two underscores in a row, as in the atlas.</summary>
    public static string ToSmallIconSpriteName(ScoreEventGrade grade) => Enum.IsDefined(grade) ? "score_grade__small" + grade : "";

    /// <summary>
    /// Keeps the case of the member's name, unlike the gauge icon, and has a single underscore,
    /// unlike the small icon.
    /// </summary>
    public static string ToLargeIconSpriteName(ScoreEventGrade grade) => Enum.IsDefined(grade) ? "score_grade_" + grade : "";

    /// <summary>
    /// Valid ids run from 0 to 5; -1 or 6 throws an exception that contains the id.
    /// </summary>
    public static string GetExploreSpriteName(int locationId)
        => locationId >= 0 && locationId < ExploreSpriteNames.Length
            ? ExploreSpriteNames[locationId]
            : throw new ArgumentException("未定義 locationId" + locationId);

    /// <summary>Returns the priority of a boost in lists. The boost with the highest number comes first.</summary>
    public static int GetPriority(BoostBattleType type) => type switch
    {
        BoostBattleType.EvolutionMaterial => 2,
        BoostBattleType.Exp => 1,
        _ => 0,
    };

    /// <summary>
    /// Shared by both kinds of material. Rarities below R have no frame of their own and use
    /// "material_frame_n", so the result is never empty.
    /// </summary>
    private static string GetMaterialFrameName(CardRarity rarity) => rarity switch
    {
        CardRarity.R => "material_frame_r",
        CardRarity.SR => "material_frame_sr",
        CardRarity.SSR => "material_frame_ssr",
        _ => "material_frame_n",
    };

    /// <summary>
    /// Only logs, with the card's name so that the entry can be found; the caller carries on and
    /// returns an empty string.
    /// </summary>
    private static void WarnIfNoBranch(CardType type)
    {
        if (type.Branch == CardBranch.None)
            DebugLog.LogWarning($"Branch.Noneのユニット【{type.Name}】がいます");
    }
}
