/*
 * Fills the index once, from its static constructor, before the first lookup. Each line ties an
 * identifier to a class and to the table type its record is read as. A plain entry creates the
 * object with its parameterless constructor; an entry with a function lets that function make it
 * from the root table. Either way Deserialize then fills the object.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

public static partial class FlatBuffersIndex
{
    /// <summary>One line for each class whose objects exist as records of their own.</summary>
    private static void AddEntries()
    {
        // Identifiers must be unique: a repeated one makes the dictionary throw inside the static
        // constructor, and then the whole index is unusable.
        Add<BaseResource, BaseResourceData>("BSRC");
        // The cast holds because the root is read as the table type named in the same entry.
        Add<MapElement, MapElementData>("MEDT", data => MapElement.CreateFromData((MapElementData)data, null));
        Add<Field, FieldData>("FLDT");
        Add<Card, CardData>("CRDT");
        Add<Player, PlayerData>("PLYR");
        // The function only has to supply an object, here through a constructor with arguments;
        // Deserialize still runs on it afterwards.
        Add<UserResources, UserResourcesData>("USRS", data => new UserResources((UserResourcesData)data, 0));
        Add<Team, TeamData>("TMDT");
        Add<BattleTargetDetails, BattleTargetDetailsData>("BTDD");
        Add<OtherFriendInformation, OtherFriendInformationData>("OFID");
        // Differs from the BTDD entry above in one letter only; swapping them would read each
        // record with the other's layout.
        Add<BattleTargets, BattleTargetsData>("BTDT");
        Add<QuestCondition, QuestConditionFlatData>("QCDT");
        Add<Quest, QuestFlatData>("QUES");
        Add<General, GeneralData>("GEND");
        Add<FriendInfo, FriendInfoData>("FINF");
        // A result that is null or no Item ends in an InvalidDataException.
        Add<Item, ItemData>("ITDT", data => Item.CreateFromData((ItemData)data));
        Add<ItemBox, ItemBoxData>("ITBX");
        Add<BattleReward, BattleRewardData>("BRDT");
        Add<RewardResource, RewardResourceData>("RRDT");
        Add<CampaignReward, CampaignRewardData>("CRWD");
        Add<TournamentScoutResults, TournamentScoutData>("TSDT");
        Add<StageClearTimeRankingData, StageClearTimeRankingDataTable>("SCTR");
        Add<BattleResult, BattleResultContents>("BRCC");
        Add<BattleResultData, BattleResultDataContents>("BRDC");
        Add<LoginBonusNotify, LoginBonusNotifyData>("LBND");
        Add<StoryDatabase, StoryDatabaseData>("SDDT");
        Add<ScoreEventPlayer, ScoreEventPlayerData>("SEPD");
        Add<ScoreEventRankingData, ScoreEventRankingDataTable>("SERD");
        Add<ScoreEventReplayData, ScoreEventReplayDataTable>("SERP");
        Add<ScoreEventGradeInfo, ScoreEventGradeInfoData>("SEGI");
        Add<ScoreEventBonusSetting, ScoreEventBonusSettingData>("SEBS");
        Add<UserSettings, UserSettingsData>("USDT");
        Add<RaidBossEventPlayer, RaidBossEventPlayerData>("REPD");
        Add<RaidBossEventRankingData, RaidBossEventRankingDataTable>("RERD");
        Add<RaidBossEventMap, RaidBossEventMapData>("REMD");
        Add<RaidBossEventStageType, RaidBossEventStageTypeData>("REST");
        Add<RaidBossEventStageResult, RaidBossEventStageResultData>("RESR");
        Add<RaidBossEventLobbyInfo, RaidBossEventLobbyData>("RLOB");
        Add<RaidBossEventBattleHistory, RaidBossEventBattleHistoryData>("REBH");
        Add<RaidBossEventBattleRanking, RaidBossEventBattleRankingData>("REBD");
        Add<RaidBossChangeNotify, RaidBossChangeNotifyData>("RBCN");
        Add<HitboxList, HitboxData>("HBDT");
    }
}
