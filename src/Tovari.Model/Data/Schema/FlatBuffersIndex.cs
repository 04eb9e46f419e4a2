using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Creates objects from records. The identifier of a record determines the class; only the registered classes can be created.</summary>
public static class FlatBuffersIndex
{
    private static readonly Dictionary<string, Func<ByteBuffer, Func<Table, object>?, object>> dict = [];
    private static readonly Dictionary<string, Func<Table, object>> instantiateDict = [];

    static FlatBuffersIndex() => AddEntries();

    /// <summary>Returns the object of the record at the buffer's position, or null if no class is registered for the identifier.</summary>
    /// <param name="id">The identifier; null for the one in the record.</param>
    public static object? Instantiate(ByteBuffer buff, string? id)
    {
        id ??= buff.GetIdentifier();
        return dict.TryGetValue(id, out var builder) ? builder(buff, instantiateDict.GetValueOrDefault(id)) : null;
    }

    public static void Add<T, U>(string id)
        where T : IFlatSerializable<U>, new()
        where U : Table, new() =>
        dict.Add(id, Create<T, U>);

    /// <summary>Registers a class whose objects are created by a function that needs the record, for example to select a subclass.</summary>
    public static void Add<T, U>(string id, Func<Table, object> instFunc)
        where T : IFlatSerializable<U>
        where U : Table, new()
    {
        dict.Add(id, CreateWithFunc<T, U>);
        instantiateDict.Add(id, instFunc);
    }

    public static object Create<T, U>(ByteBuffer buff, Func<Table, object>? instFunc)
        where T : IFlatSerializable<U>, new()
        where U : Table, new()
    {
        var obj = new T();
        obj.Deserialize(Table.GetRootAsCardType<U>(buff));
        return obj;
    }

    public static object CreateWithFunc<T, U>(ByteBuffer buff, Func<Table, object>? instFunc)
        where T : IFlatSerializable<U>
        where U : Table, new()
    {
        ArgumentNullException.ThrowIfNull(instFunc);
        var root = Table.GetRootAsCardType<U>(buff);
        if (instFunc(root) is not T obj)
            throw new InvalidDataException($"The record was converted to an object that isn't a {typeof(T).Name}.");
        obj.Deserialize(root);
        return obj;
    }

    private static void AddEntries()
    {
        // Always creates a plain BaseResource, even from the record of a subclass.
        Add<BaseResource, BaseResourceData>("BSRC");
        Add<MapElement, MapElementData>("MEDT", data => MapElement.CreateFromData((MapElementData)data, null));
        Add<Field, FieldData>("FLDT");
        Add<Card, CardData>("CRDT");
        Add<Player, PlayerData>("PLYR");
        Add<UserResources, UserResourcesData>("USRS", data => new UserResources((UserResourcesData)data, 0));
        Add<Team, TeamData>("TMDT");
        Add<BattleTargetDetails, BattleTargetDetailsData>("BTDD");
        Add<OtherFriendInformation, OtherFriendInformationData>("OFID");
        Add<BattleTargets, BattleTargetsData>("BTDT");
        Add<QuestCondition, QuestConditionFlatData>("QCDT");
        Add<Quest, QuestFlatData>("QUES");
        Add<General, GeneralData>("GEND");
        Add<FriendInfo, FriendInfoData>("FINF");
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
    }
}

/// <summary>Thrown when an object is serialized as a separate record although its table has no identifier.</summary>
public class NoIdentifierException : Exception;
