/*
 * Maps enumeration values, map elements and tournament results to the words and sprite names shown
 * on screen. The methods are largely independent switches; some words stand in the code, others
 * are looked up through UIStrings or NameUtils. What an unmatched value gives differs by method:
 * an empty string, a general word, a marker followed by the value, or an exception. Check the last
 * case of a switch before adding a member to its enumeration.
 */
namespace Tovari;

/// <summary>Returns the display names of enumeration values and other data.</summary>
public static partial class UIUtils
{
    /// <summary>
    /// Inserts the name of the gems by a plain replacement, not by string.Format, so other braces
    /// in the master text do no harm.
    /// </summary>
    public static string DisplayNameForUI(PurchaseItemBaseSetting setting)
        => setting.DisplayName.Replace("{0}", NameUtils.GetDisplayName(ResourceType.Gems));

    public static string GetName(LeagueClass value) => NameUtils.ToDisplayNamewithNumber(value);

    public static string GetName(TournamentClass value) => NameUtils.ToDisplayNamewithNumber(value);

    /// <summary>
    /// Escapes a text that a player wrote, so that colour codes in it have no effect. The result can be inserted into a text with colour codes, but
    /// not into a coloured part of it, because a bracket in the player's text would end the colour.
    /// </summary>
    public static string ToPlainText(string? playerText) => playerText?.Replace("[", "[[-]") ?? "";

    public static string GetDisplayUserId(long userId) => UserIdUtils.GetDisplayUserId(userId);

    /// <summary>
    /// Decorations and obstacles are named by the type in their specialisation record, which must
    /// therefore exist for such a master. Other elements are named by their building type.
    /// </summary>
    public static string GetElementDisplayName(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.DecorationMaster => NameUtils.ToStringExt(master.GetSpecialization(new DecorationMaster())!.DecorationType),
        MapElementSpecialization.ObstacleMaster => NameUtils.ToStringExt(master.GetSpecialization(new ObstacleMaster())!.ObstacleType),
        _ => NameUtils.GetDisplayName((VKBuildingType)master.BuildingType),
    };

    /// <summary>
    /// Throws for a spell without a word, whereas the two methods for spell parameters below fall
    /// back to "効力".
    /// </summary>
    public static string ToStringExt(SpellLogicType type) => type switch
    {
        SpellLogicType.Heal => "ヒール",
        SpellLogicType.Rage => "レイジ",
        SpellLogicType.Flare => "フレア",
        SpellLogicType.Freeze => "フリーズ",
        SpellLogicType.Jump => "ジャンプ",
        _ => throw new ArgumentException("未定義 " + type),
    };

    /// <summary>
    /// The check is needed because ToString wouldn't fail for an undefined value but return its
    /// number.
    /// </summary>
    public static string ToStringExt(GetOtherPlayerResult result)
        => Enum.IsDefined(result) ? result.ToString() : throw new ArgumentException("未定義 " + result);

    public static string DesplayName(AbilityEnemyCategory category) => category switch
    {
        AbilityEnemyCategory.DefenceBuilding => "防衛施設",
        AbilityEnemyCategory.ResourceBuilding => "資源施設",
        AbilityEnemyCategory.Wall => "壁",
        AbilityEnemyCategory.Unit => "敵兵士",
        AbilityEnemyCategory.Castle => "城",
        _ => "",
    };

    public static string ToDisplayName(BoostBattleType type) => type switch
    {
        BoostBattleType.Exp => "経験値",
        BoostBattleType.EvolutionMaterial => "財宝",
        _ => "",
    };

    public static string DamageTypeToDisplay(DamageType type) => type switch
    {
        DamageType.Single => "単体攻撃",
        DamageType.Multi => "範囲攻撃",
        _ => "",
    };

    public static string TargetModeToDisplay(AttackTargetMode mode) => mode switch
    {
        AttackTargetMode.Ground => "地上",
        AttackTargetMode.Air => "空中",
        AttackTargetMode.Both => "両方",
        _ => "",
    };

    public static string PriorityTargetToDisplay(PriorityTarget target) => target == PriorityTarget.All ? "無差別" : "";

    /// <summary>
    /// An unmatched value is shown after "不明...", which makes a missing case visible on screen
    /// without breaking it. GetFavoriteTargetString does the same.
    /// </summary>
    public static string GetTargetString(CardTarget target) => target switch
    {
        CardTarget.Surface => "地上",
        CardTarget.Air => "空中",
        CardTarget.Both => "地上 & 空中",
        _ => "不明..." + target,
    };

    public static string GetFavoriteTargetString(CardFavorite favorite) => favorite switch
    {
        CardFavorite.Any => "すべて",
        CardFavorite.DefenceBuilding => "防衛施設",
        CardFavorite.Wall => "城壁",
        CardFavorite.Treasure => "資源施設",
        CardFavorite.SelfSideUnit => UIStrings.Get("FRIENDLY_CHARACTER"),
        CardFavorite.Grave => "死体",
        CardFavorite.OtherSideUnit => UIStrings.Get("ENEMY_UNIT"),
        CardFavorite.Barracks => UIStrings.Get("BARRACKS_AND_UNITS"),
        _ => "不明..." + favorite,
    };

    /// <summary>
    /// Names the first of a spell's two values; GetSpellSubParameterName names the second. For Rage
    /// they read "ダメージ上昇" and "移動力上昇量".
    /// </summary>
    public static string GetSpellParameterName(SpellLogicType type) => type switch
    {
        SpellLogicType.Heal => "回復量",
        SpellLogicType.Rage => "ダメージ上昇",
        SpellLogicType.Flare or SpellLogicType.Freeze or SpellLogicType.Jump => "効果時間",
        _ => "効力",
    };

    public static string GetSpellSubParameterName(SpellLogicType type) => type == SpellLogicType.Rage ? "移動力上昇量" : "効力";

    /// <summary>Returns the name of a cell on the field of seven by seven cells, from "G-1" to "A-7".</summary>
    public static string ConversionWarFieldPosition(VectorInt2 pos) => $"{"GFEDCBA"[pos.y]}-{pos.x + 1}";

    /// <param name="round">1 for the first round, 2 for the semi-final, 3 for the final.</param>
    public static string GetTournamentRoundName(int round) => round switch
    {
        1 => "1回戦開催期間",
        2 => "準決勝開催期間",
        3 => "決勝開催期間",
        _ => "",
    };

    /// <summary>
    /// Uses the same round numbers as GetTournamentRoundName: 1, 2 for the semi-final and 3 for the
    /// final.
    /// </summary>
    public static string GetTournamentRoundRibbonSpriteName(int round) => round switch
    {
        1 => "league_ribbon_round1",
        2 => "league_ribbon_semifinal",
        3 => "league_ribbon_final",
        _ => "",
    };

    /// <summary>
    /// In a knockout of three rounds, the number of wins tells where the player stopped: 0 means a
    /// loss in the first round and so the best eight, 2 a lost final, and 3 the title.
    /// </summary>
    public static string GetTournamentResultIconName(int winCount) => winCount switch
    {
        0 => "league_emblem_best8",
        1 => "league_emblem_best4",
        2 => "league_emblem_2nd",
        3 => "league_emblem_1st",
        _ => "",
    };

    /// <summary>
    /// A finished term shows what the player reached, a running one the current round. With one
    /// win, a finished term gives "league_emblem_best4"; an unfinished one in round 2 gives
    /// "league_ribbon_semifinal".
    /// </summary>
    public static string GetTournamentHistoryIconName(TournamentTermUser termUser)
        => termUser.IsFinished ? GetTournamentResultIconName(termUser.WinCount) : GetTournamentRoundRibbonSpriteName(termUser.Round);

    public static string ToDisplay(MapElementMasterType type) => type switch
    {
        MapElementMasterType.Normal => "ノーマル",
        MapElementMasterType.Hard => "ハード",
        _ => "",
    };

    /// <summary>
    /// The letters run from C, the beginners' course, up to A, the advanced one.
    /// </summary>
    public static string ToDisplay(ScoreEventCourseRank rank) => rank switch
    {
        ScoreEventCourseRank.C => "初級",
        ScoreEventCourseRank.B => "中級",
        ScoreEventCourseRank.A => "上級",
        _ => "",
    };
}
