/*
 * Declares the calls between client and server, grouped by subject. DispatchService comes first,
 * then ServerService with its Login, then the services derived from Service, which are tied to a
 * session and its PlayerService through Initialize. PlayerService holds the player's record and
 * runs the commands that change it.
 */
namespace Tovari;

/// <summary>A part of the server that a client reaches after its login. Its calls are command classes.</summary>
public interface Service
{
    /// <summary>
    /// The session is typed as a plain object, so an implementation must cast it to reach its
    /// members.
    /// </summary>
    void Initialize(object clientSession, PlayerService playerService);
}

/// <summary>Login, new accounts, logs and the time.</summary>
public interface ServerService
{
    void SendClientLog(ClientLog[] logs);

    void SendMoveSceneKPI(MoveSceneKPI[] logs);

    MoveSceneKPISetting GetClientKPISetting();

    DateTime GetServerDateTime();

    LoginResult Login(UserCertification userCertification, int masterVersion, string masterCrc, LoginDeviceInfo deviceInfo);

    void RegisterDeviceToken(UserPlatformType platformType, string? deviceToken);

    /// <summary>
    /// Returns the kind of certification that Login and TryRepayment take, so a new user goes
    /// through here before Login.
    /// </summary>
    UserCertification CreateUser(string name);

    TryRepaymentCommand.Result TryRepayment(UserCertification userCertification);
}

/// <summary>What is asked before the login.</summary>
public interface DispatchService
{
    CheckVersionResult CheckVersion(int clientBuildNumber, UserPlatformType platformType, long userId, bool limitedMode);

    GetServerIpDispatchCommand.Result StartProxy(long userId, bool limitedMode);

    /// <summary>
    /// Takes the user's id as an argument, unlike the call of the same name in ServerService,
    /// because no login has identified the user yet.
    /// </summary>
    void SendClientLog(long userId, ClientLog[] logs);

    void SendConversionData(long userId, string attributionId, string? conversionData);
}

/// <summary>
/// Doesn't derive from Service: it is what Initialize hands to those services, and it has no
/// Initialize of its own.
/// </summary>
public interface PlayerService
{
    Player PlayerInternal { get; }

    LatestUserResources GetLatestUserResources();

    List<int> GetGotHasCardList();

    List<int> GetOpenedStageId();

    BonusCampaignInfo GetBonusCampaignInfo(BonusCampaignType target);

    LoginBonusSetting GetLoginBonusSetting();

    /// <summary>
    /// By the contract of PlayerCommand, a command that can't be carried out throws before it has
    /// changed the record.
    /// </summary>
    void Execute(PlayerCommand playerCommand);

    /// <summary>
    /// T has no constraint, so the compiler accepts types that aren't services as well.
    /// </summary>
    T GetServiceExecutor<T>();

    void ChangePlayerName(string newName);

    bool UpdateUserPushNotificationSetting(bool isIgnore);

    bool UpdateOpenedStageId(List<int> addStageIds);

    /// <summary>
    /// The client passes the price that the player agreed to. Refusals have their own values in
    /// BoostResultType, such as CHANGED_REQUIRE_GEMS for a price that differs, so callers must
    /// check the result.
    /// </summary>
    BoostResourceCommand.BoostResult BoostResource(int requireGemsFromClient, int[] positions);

    void ClickedNavigationAction(int priority, string property);

    /// <summary>In ticks, as the next one.</summary>
    long GetLastReadDate(ReadDateType type, long targetId);

    /// <summary>
    /// Ticks of 100 nanoseconds make 864,000,000,000 a day, far beyond an int, so keep the value in
    /// a long.
    /// </summary>
    long GetAndUpdateLastReadDate(ReadDateType type, long targetId);
}

/// <summary>
/// Its only declared member is the inherited Initialize, as with the other services here that have
/// no body.
/// </summary>
public interface AccountService : Service;

public interface BattleService : Service
{
    ShieldStatus IsShielded();

    void AddReplayStep(ControlEvent ev);

    BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime);

    bool BattleCancel();

    ReplayData GetReplay(long replayId, long replayUserId);

    BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds);

    SelectEvolutionMaterialTypes GetEvolutionMaterialTypes();

    /// <summary>
    /// Takes neither the battle kinds nor the ReadDateType that OpenBattleHistory asks for.
    /// </summary>
    BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset);
}

public interface CampaignService : Service
{
    Dictionary<int, CampaignReward> GetAllRemainingResources();

    CampaignResourcesAndReinfoerceUnits GetRemainingResourcesAndReinfoerceUnits(int stageNum);

    List<int> GetNotPlayStagesIdCommand();

    ReportCampaignResult ReportResults(ReportCampaignResultCommand.IArguments arguments);

    /// <summary>
    /// Unlike ReportResults, it accepts null for the arguments and returns nothing to the caller.
    /// </summary>
    void MidstreamReportResults(ReportCampaignResultCommand.IArguments? arguments);

    bool ReadCampaignStory(int stageNum, bool isAfter, bool isSkip);

    bool ReadCampaignHint(int stageNum, bool isSkip);
}

public interface DirectMessageService : Service
{
    DirectMessage[] GetDirectMessages();
}

public interface FriendService : Service
{
    List<FriendInfo> GetFriends();

    int GetSentFriendRequestsCount();
}

public interface GachaService : Service
{
    GachaLineup GetLineup();
}

public interface GeneralService : Service;

public interface LeagueService : Service;

public interface NewsService : Service
{
    List<NewsSummary> GetNewsList();
}

public interface PrizeShopService : Service;

public interface QuestService : Service
{
    bool ClaimReward(int questId);

    QuestConditionData[] GetQuestConditions(QuestConditionType type);

    QuestConditionData[] ApplyQuestUpdateQueue();

    int SyncPlayTime();
}

public interface ReinforcementService : Service
{
    void SendEnableReinforcementNotify();
}

public interface IRaidBossEventService : Service;

public interface ScoreEventService : Service
{
    ScoreEventPlayer GetPlayer(int eventId);
}

public interface StoryService : Service
{
    StoryDatabase GetStoryDatabase();

    bool Read(StoryCategory category, int id, bool isEpilogue);
}

public interface TournamentService : Service
{
    TournamentSummaryData GetSummaryData();
}

public interface TweetService : Service
{
    /// <summary>
    /// The target id isn't nullable, so a caller has to pass some number even for a message without
    /// an addressee.
    /// </summary>
    TweetResult Tweet(string message, TweetType tweetType, long targetUserId);

    List<TweetMessage> GetTimeLine(long userId);
}
