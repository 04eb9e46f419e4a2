/*
 * Turns result codes of battles, raids, card abilities and evolution into sentences for the
 * player, and describes items, item sets and castle requirements. The methods for errors return an
 * empty string for success and, apart from the one for evolution, also for a code without a
 * message. The texts for using an item switch on its category and look up the master record by the
 * item's type id. The descriptions of item sets build on that of a single content and compare its
 * current amount with its initial one.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Returns messages and descriptions, for example the reason why something isn't possible.</summary>
public static partial class UIUtils
{
    /// <summary>
    /// Shared by the three overloads for raid bosses, so that the end of an operation reads the
    /// same wherever it is noticed.
    /// </summary>
    private const string OperationOverMessage = "作戦が終了しています。";

    public static string ConversionBattleTargetErrorType(SelectBattleTargetErrorType errorType) => errorType switch
    {
        SelectBattleTargetErrorType.ACTIVE => "対象は現在オンラインです。",
        SelectBattleTargetErrorType.SHIELDED => UIStrings.Get("CANT_BATTLE"),
        SelectBattleTargetErrorType.ALREADY_SELECTED => "現在対象は攻撃を受けています。",
        SelectBattleTargetErrorType.ALREADY_REVENGED => "一度リベンジした相手に、再度リベンジすることはできません。",
        SelectBattleTargetErrorType.IMPENDING_WAR_ACTION => "攻撃対象は移動完了直前のため、\nバトルを開始できませんでした。\n移動をキャンセルします。",
        SelectBattleTargetErrorType.POINTLESS => "対象マスへの移動がないため、\nサポートできません。",
        SelectBattleTargetErrorType.OLD_WAR_FIELD => "サポート対象が存在しません。\nサポートをキャンセルします。",
        SelectBattleTargetErrorType.MAINTENANCE => "まもなくメンテナンスを実施いたします。\nこれよりバトルをプレイできません。\n"
            + "ユーザーの皆様にはご迷惑をおかけいたしますが、ご理解、ご了承のほどよろしくお願い致します。",
        SelectBattleTargetErrorType.WRONG_TARGET => "対象を攻撃することはできません。",
        _ => "",
    };

    public static string ConversionRaidBossTargetErrorType(RaidBossParticipationResult result) => result switch
    {
        RaidBossParticipationResult.FULL => "参加人数が上限に達しています。",
        RaidBossParticipationResult.NOT_INVITED => "作戦に参加できませんでした。",
        RaidBossParticipationResult.ALREADY_OVER => OperationOverMessage,
        RaidBossParticipationResult.TOO_MANY_ROOMS => "同時に参加できる作戦の上限に達しています。\n既に参加している作戦を完了させて下さい。",
        _ => "",
    };

    public static string ConversionRaidBossTargetErrorType(RaidBossRequestResult result) => result switch
    {
        RaidBossRequestResult.ATTACK_FIRST => "初回攻撃後に申請できるようになります。",
        RaidBossRequestResult.WAIT_COOLDOWN => "まだ申請できません。",
        RaidBossRequestResult.ALREADY_OVER => OperationOverMessage,
        RaidBossRequestResult.NOT_OWNED => "援軍申請できるのは作戦立案者のみです。",
        _ => "",
    };

    /// <summary>
    /// The case with "&lt;=" takes the remaining values up to and including HAVE_NOT_ATTACKED. The
    /// numeric position of a new member therefore decides whether it gets the message about the
    /// finished operation or an empty string.
    /// </summary>
    public static string ConversionRaidBossTargetErrorType(SucceededRaidBossEventMapCommand.Reason reason) => reason switch
    {
        SucceededRaidBossEventMapCommand.Reason.SUCCESS => "",
        SucceededRaidBossEventMapCommand.Reason.STILL_ALIVE => "先に敵防衛力を0にする必要があります。",
        <= SucceededRaidBossEventMapCommand.Reason.HAVE_NOT_ATTACKED => OperationOverMessage,
        _ => "",
    };

    public static string ConversionCardAbilityUnlockErrorType(CardAbilityUnlockStatus status) => status switch
    {
        CardAbilityUnlockStatus.Unlocked => "既に研鑽済みです。",
        CardAbilityUnlockStatus.MaterialsMissing => "使用する研鑽の書が不足しています。",
        CardAbilityUnlockStatus.DontHasAbility => "研鑽できません。",
        CardAbilityUnlockStatus.DontOpened => "先に一つ前の盤上の特性を全て開放する必要があります。",
        _ => "",
    };

    /// <summary>
    /// The empty string stands for "can evolve", so an unknown type throws instead of looking like
    /// permission. The card supplies the numbers: if 3 limit breaks are needed and it has 1, the
    /// text receives 2.
    /// </summary>
    public static string ConvertCanEvolveTypeToDisplay(CanEvolveType type, Card baseCard) => type switch
    {
        CanEvolveType.Ok => "",
        CanEvolveType.AlreadyMax => UIStrings.Get("EVOLUTION_ALREADY_MAX"),
        CanEvolveType.LevelTooLow => UIStrings.Get("LEVEL_TOO_LOW", baseCard.NeedLevelForEvolution),
        CanEvolveType.Evolving => UIStrings.Get("CURRENTLY_IN_EVOLUTION"),
        CanEvolveType.MaterialsMissing => UIStrings.Get("MATERIAL_CHARACTER_INSUFFICIENT"),
        CanEvolveType.ResourcesTooLow => UIStrings.Get("INSUFFICIENT_MILK"),
        CanEvolveType.QuestNotCompleted => UIStrings.Get("EVOLUTION_NEED_QUEST_NOT_COMPLETED"),
        CanEvolveType.LimitBreakingCountNotCompleted => UIStrings.Get(
            "EVOLUTION_NEED_LIMIT_BREAKING_COUNT_NOT_COMPLETED", baseCard.GetEvolutionNeedLimitBreakingCount() - baseCard.LimitBreakCount),
        _ => throw new ArgumentException("Unknown type:" + type),
    };

    /// <param name="needLevel">Required castle level, counted from 0; below 1 if no castle level allows more buildings.</param>
    public static string GetNeedCastleUpgradeMessage(int needLevel)
        => needLevel < 1 ? "これ以上配置できません。" : UIStrings.Get("PLEASE_UPGRADE_CASTLE", needLevel + 1);

    public static string GetLockedUpgradeByStoryMessage(Castle castle) => GetLockedUpgradeByStoryMessage(castle.GetUnlockStoryId());

    /// <param name="stageId">The stage of the main story that unlocks the upgrade; negative for none.</param>
    public static string GetLockedUpgradeByStoryMessage(int stageId)
    {
        // A negative id means that no story stage locks the upgrade, so there is nothing to tell.
        if (stageId < 0)
            return "";
        // Finds the chapter that contains the stage, since the player is told the chapter and not
        // the stage. First throws if no chapter contains it, so the id must occur in the master
        // data.
        var chapter = Master<CampaignChapter>.GetList().First(chapter => chapter.Campaigns.Exists(stage => stage.Id == stageId));
        return $"ストーリー第{chapter.Id}章のクリアが必要です！";
    }

    /// <summary>Returns a text with the lowest castle level in a set of masters.</summary>
    public static string GetUnlockeCastleLevelMessage(MapElementMasterType mapElemMasterId)
    {
        // Other kinds of elements are filtered out before the lowest level is sought. Without any
        // castle in the set, MinBy returns null, which the next line turns into an empty string.
        var castle = MapElementMasterGetter.GetList(mapElemMasterId)
            .Where(static master => master.SpecializationType == MapElementSpecialization.CastleMaster).MinBy(static master => master.Level);
        return castle == null ? "" : $"{UIStrings.Get("CASTLE_LEVEL")}{GetDisplayLevel(castle)}解放";
    }

    /// <summary>
    /// The Dummy setting stands for planning without an item, so it has a sentence without an item
    /// name. Both variants end with the same question.
    /// </summary>
    public static string GetIsUseMessage(StrategyPlanningItemType type)
        => (type.SettingType == StrategyPlanningSettingType.Dummy ? "作戦書を使わずに作戦を立案します。" : type.Name + "を使用します。") + "\nよろしいでしょうか？";

    /// <summary>
    /// "is var" matches whatever it is given, so the "when" clauses filter nothing; they give the
    /// looked-up record a name for use in the text. An experience ticket with a rate of 2 gives
    /// "獲得経験値2倍".
    /// </summary>
    public static string ToUseTitle(Item item) => item.CategoryType switch
    {
        ItemBox.CategoryType.BoostBattleTicket when Master<BoostBattleTicketType>.Get(item.TypeId) is var ticket
            => $"獲得{ToDisplayName(ticket.BoostType)}{FormatBoostRate(ticket)}倍",
        ItemBox.CategoryType.ResourceRecoveryItem when Master<ResourceRecoveryItemType>.Get(item.TypeId) is var recovery
            => NameUtils.GetDisplayName(recovery.ResourceType) + "を回復",
        _ => "",
    };

    /// <summary>Returns the rest of a sentence that begins with the picture of the item.</summary>
    public static string ToUseDescription(Item item) => item.CategoryType switch
    {
        ItemBox.CategoryType.BoostBattleTicket when Master<BoostBattleTicketType>.Get(item.TypeId) is var ticket
            => $"を1個消費して{ticket.BoostMinutes}分間獲得できる{ToDisplayName(ticket.BoostType)}を{FormatBoostRate(ticket)}倍にしますか？",
        ItemBox.CategoryType.ResourceRecoveryItem when Master<ResourceRecoveryItemType>.Get(item.TypeId) is var recovery
            => $"を1個消費して{NameUtils.GetDisplayName(recovery.ResourceType)}を{recovery.Value}回復します。",
        _ => "",
    };

    /// <summary>
    /// Depends on the category alone, so no master record is looked up.
    /// </summary>
    public static string ToUseCaution(Item item) => item.CategoryType switch
    {
        ItemBox.CategoryType.BoostBattleTicket => "すでに使用中の場合は効果が上書きされます。",
        ItemBox.CategoryType.ResourceRecoveryItem => "上限を越えて回復はできません。",
        _ => "",
    };

    /// <summary>
    /// Returns the contents, one per line. The summary contains only the first content that the player can still collect, and the number of the
    /// others.
    /// </summary>
    public static string GetDescription(ItemSet itemSet, bool isSummary)
    {
        // The full list names the initial amounts and adds the state behind each, so collected
        // contents stay in it.
        if (!isSummary)
            return string.Join("\n", itemSet.Contents.Select(static content => GetDescription(content, false, false) + GetState(content.Amount)));
        // CurrentAmount is what is still left to collect; contents at 0 are done.
        var remaining = itemSet.Contents.FindAll(static content => content.Amount.CurrentAmount > 0);
        // Also reached by a set that has no contents at all.
        if (remaining.Count == 0)
            return "受け取り済み";
        // Here the amount is the one still left, not the initial one. With three contents
        // remaining, the first is followed by " 他2件".
        return GetDescription(remaining[0], true, false) + (remaining.Count > 1 ? $" 他{remaining.Count - 1}件" : "");

        // Zero must be tested first, because it normally differs from the initial amount too. Of 5
        // pieces, 2 left give "(未受け取り2)", and 5 left give no remark.
        static string GetState(ItemSet.Amount amount)
            => amount.CurrentAmount == 0 ? "(受け取り済み)"
            : amount.CurrentAmount != amount.InitializeAmount ? $"(未受け取り{amount.CurrentAmount})"
            : "";
    }

    /// <summary>Returns the name and the amount. The amount is omitted for stamps and single cards.</summary>
    public static string GetDescription(ItemSet.Content content, bool isUseCurrentAmount, bool isNeedLevel)
    {
        var name = content.Data.GetDisplayName(isNeedLevel);
        // "&&" binds more tightly than "||": stamps never show an amount, cards omit it if the
        // initial amount is 1. That test ignores isUseCurrentAmount, so a content of 3 cards with
        // 1 left still shows its count.
        return content.Data is ItemSet.StampData || content.Data is ItemSet.CardData && content.Amount.InitializeAmount == 1
            ? name
            : name + ToCount(isUseCurrentAmount ? content.Amount.CurrentAmount : content.Amount.InitializeAmount);
    }

    /// <summary>
    /// A ratio of 100 or more is worded as filling the store; 50 gives "を50%増やす".
    /// </summary>
    public static string ResourceShopInfoSubjectToDisplay(ResourceShopItemInfo info)
        => NameUtils.GetDisplayName(info.Type) + (info.Ratio >= 100 ? "を一杯にする" : $"を{info.Ratio}%増やす");

    /// <summary>
    /// The rate is stored as the raw integer of a fixed-point number and must be decoded before
    /// display. ToUseTitle and ToUseDescription both use this, so they show the same factor.
    /// </summary>
    private static string FormatBoostRate(BoostBattleTicketType ticket) => FormatValue(FixedPoint.CreateFromRaw(ticket.BoostRate).ToFloat());
}
