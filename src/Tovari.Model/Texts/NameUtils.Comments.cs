/*
 * Turns two enums, the reason for a resource change and the category of a stage, into short
 * Japanese texts. The two overloads of ToComment don't call each other and share no state; the
 * type of the argument selects one. Both pick from fixed literals and don't go through UIStrings,
 * so a change of wording is made here. A value without an arm of its own comes back as its enum
 * name instead of throwing, so a forgotten arm shows up only as an identifier within the text.
 */
namespace Tovari;

/// <summary>Short descriptions of the reasons why resources change, and of the kinds of stages.</summary>
public static partial class NameUtils
{
    /// <summary>
    /// The text can't be mapped back to its reason, because some reasons share one:
    /// LEAGUE_BATTLE_COST and TOURNAMENT_BATTLE_COST both give 階級戦の対戦コスト, and the battle results
    /// and season rewards of the two groups coincide as well. UNKNOWN has its own arm, so the wheat
    /// and loot that StageSettlement books under it read 不明, not the text of a story's cost or
    /// result. A number that the enum doesn't define comes back as its digits.
    /// </summary>
    public static string ToComment(ResourceChangeReason reason) => reason switch
    {
        ResourceChangeReason.UNKNOWN => "不明",
        ResourceChangeReason.INITIALIZE => "初期化",
        ResourceChangeReason.TUTORIAL => "チュートリアルで獲得",
        ResourceChangeReason.SUPPORT => "サポートツールから",
        ResourceChangeReason.CHEAT => "テスト機能により",

        ResourceChangeReason.BATTLE_SEARCH => "対戦の検索コスト",
        ResourceChangeReason.BATTLE_COST => "対戦の出撃コスト",
        ResourceChangeReason.BATTLE_RESULT => "対戦のリザルト",
        ResourceChangeReason.MAIN_STORY_COST => "本伝の出撃コスト",
        ResourceChangeReason.MAIN_STORY_RESULT => "本伝のリザルト",
        ResourceChangeReason.SIDE_STORY_COST => "外伝の出撃コスト",
        ResourceChangeReason.SIDE_STORY_RESULT => "外伝のリザルト",
        ResourceChangeReason.LIMITED_STORY_COST => "限定ステージの出撃コスト",
        ResourceChangeReason.LIMITED_STORY_RESULT => "限定ステージのリザルト",

        ResourceChangeReason.COMBINE_COST => "強化で消費",
        ResourceChangeReason.COMBINE_RESULT => "強化で獲得",
        ResourceChangeReason.EVOLUTION_COST => "進化で消費",
        ResourceChangeReason.EVOLUTION_RESULT => "進化で獲得",
        ResourceChangeReason.FINISH_EVOLUTION => "進化の即時完了に使用",
        ResourceChangeReason.SELL_COST => "売却で消費",
        ResourceChangeReason.SELL_RESULT => "売却で獲得",
        ResourceChangeReason.EXPEND_MAX_CARD => "将兵枠の拡張に使用",
        ResourceChangeReason.GACHA_COST => "ガチャに使用",
        ResourceChangeReason.GACHA_RESULT => "ガチャで獲得",
        ResourceChangeReason.LIMIT_BREAK_RESULT => "レベル上限突破で獲得",
        ResourceChangeReason.UNLOCK_CARD_ABILITY => "将兵アビリティの研鑽に使用",

        ResourceChangeReason.START_BUILD => "建築・改良に使用",
        ResourceChangeReason.START_REMOVE_OBSTACLE => "障害物除去に使用",
        ResourceChangeReason.FINISH_BUILD => "建築・改良の即時完了に使用",
        ResourceChangeReason.FINISH_REMOVE_OBSTACLE => "障害物除去の即時完了に使用",
        ResourceChangeReason.REMOVE_OBSTACLE_REWARD => "障害物除去で獲得",
        ResourceChangeReason.COLLECT_FROM_BUILDING => "生産施設から回収",
        ResourceChangeReason.BOOST_BUILDING => "資源施設をブースト",
        ResourceChangeReason.CANCEL_BUILD => "建築・改良キャンセルによる返却",
        ResourceChangeReason.TIMED_RESOURCE => "生産施設の自然増加",
        ResourceChangeReason.SHORTCUT_BUILDING => "建築・改良の時間短縮に使用",

        ResourceChangeReason.GENERAL_UNLOCK => "総大将の開放に使用",
        ResourceChangeReason.GENERAL_UPGRADE => "総大将のレベルアップに使用",
        ResourceChangeReason.GENERAL_ABILITY_UNLOCK => "総大将アビリティの開放に使用",
        ResourceChangeReason.GENERAL_ABILITY_UPGRADE => "総大将アビリティのレベルアップに使用",
        ResourceChangeReason.GENERAL_ABILITY_RELOAD => "総大将アビリティのリロードに使用",

        ResourceChangeReason.LEAGUE_BATTLE_COST => "階級戦の対戦コスト",
        ResourceChangeReason.LEAGUE_BATTLE_RESULT => "階級戦の対戦リザルト",
        ResourceChangeReason.LEAGUE_RANKING_REWARD => "階級戦の順位報酬",
        ResourceChangeReason.LEAGUE_SEASON_REWARD => "階級戦のシーズン報酬",

        ResourceChangeReason.PURCHASE_GEMS => "課金で獲得",
        ResourceChangeReason.SHOP_RESOURCE_COST => "資源の直接購入に使用",
        ResourceChangeReason.SHOP_RESOURCE_RESULT => "資源の直接購入で獲得",
        ResourceChangeReason.QUEST_REWARD => "クエスト報酬で獲得",
        ResourceChangeReason.OPEN_PRESENT => "伝書箱から獲得",
        ResourceChangeReason.OPEN_NEWS => "お知らせから獲得",
        ResourceChangeReason.SEND_REINFORCE_COST => "援軍コストとして消費",
        ResourceChangeReason.SEND_REINFORCE_UNIT => "援軍で送られた",
        ResourceChangeReason.USE_REINFORCE_UNIT => "援軍を召喚",
        ResourceChangeReason.INSTANT_FINISH_REINFORCE_WAIT => "援軍申請待ち時間の時間短縮に使用",
        ResourceChangeReason.LOGIN_BONUS => "ログインボーナスで獲得",

        ResourceChangeReason.TOURNAMENT_BATTLE_COST => "階級戦の対戦コスト",
        ResourceChangeReason.TOURNAMENT_BATTLE_RESULT => "階級戦の対戦リザルト",
        ResourceChangeReason.TOURNAMENT_TERM_REWARD => "階級戦のトーナメント報酬",
        ResourceChangeReason.TOURNAMENT_SEASON_REWARD => "階級戦のシーズン報酬",
        ResourceChangeReason.TOURNAMENT_PRIZE_SHOP_COST => "階級戦の景品交換コスト",
        ResourceChangeReason.TOURNAMENT_PRIZE_SHOP_RESULT => "階級戦の景品交換リザルト",

        _ => reason.ToString(),
    };

    /// <summary>
    /// SinglePlayerData, for example, reports SingleStage as its category, which gives 本伝. A
    /// category added to the enum reads as its identifier until it gets an arm here.
    /// </summary>
    public static string ToComment(CampaignData.StageCategory category) => category switch
    {
        CampaignData.StageCategory.SingleStage => "本伝",
        CampaignData.StageCategory.SideStory => "外伝",
        CampaignData.StageCategory.Tutorial => "チュートリアル",
        CampaignData.StageCategory.LimitedStory => "期間限定ステージ",
        _ => category.ToString(),
    };
}
