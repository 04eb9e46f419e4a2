namespace Tovari;

public interface PlayerService
{
    Player PlayerInternal { get; }

    LatestUserResources GetLatestUserResources();

    List<int> GetGotHasCardList();

    List<int> GetOpenedStageId();

    BonusCampaignInfo GetBonusCampaignInfo(BonusCampaignType target);

    LoginBonusSetting GetLoginBonusSetting();

    void Execute(PlayerCommand playerCommand);

    T GetServiceExecutor<T>();

    OtherFriendInformation GetOtherPlayer(long targetUserId);

    Player GetPlayerForVisit(long targetId);

    AccessDate GetLastAccessDate(long targetPlayerId);

    GetUserProfileCommand.UserProfile GetUserProfile(long targetId);

    /// <summary>Subscribes to notifications about another player's timeline, until <see cref="ReleaseWatcher"/> is called.</summary>
    void UpdateWatcher(WatcherType type, long targetId);

    void ReleaseWatcher(WatcherType type, long targetId);

    void ChangePlayerName(string newName);

    bool UpdateUserPushNotificationSetting(bool isIgnore);

    bool UpdateOpenedStageId(List<int> addStageIds);

    BoostResourceCommand.BoostResult BoostResource(int requireGemsFromClient, int[] positions);

    DateTime? SetBirthDate(int birthYear, int birthMonth);

    void ClickedNavigationAction(int priority, string property);

    /// <summary>Returns when the player last read the given list, such as a timeline, in ticks.</summary>
    long GetLastReadDate(ReadDateType type, long targetId);

    /// <summary>Stores that the player reads the list now, and returns this new time in ticks.</summary>
    long GetAndUpdateLastReadDate(ReadDateType type, long targetId);
}
