namespace Tovari.Server;

/// <summary>Gives access to the user's record and runs the client's player commands on it.</summary>
public class PlayerHandler : ServiceHandler, PlayerService
{
    private static readonly Type[] executorTypes = [.. typeof(ServiceExecutor).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(ServiceExecutor)))];

    public Player PlayerInternal => Player;

    public void Execute(PlayerCommand playerCommand)
    {
        try
        {
            // The command runs with the time that it had on the client. It is refused if that time is too far from the server's.
            if (!TimeService.IsTimeReasonable(playerCommand.CommandTime))
                throw new VokCommonException("端末の時刻が正しくありません。", true);
            Account.CommandTimes.Check(playerCommand.CommandTime, TimeService.UtcNow);
            TimeService.CommandTime = playerCommand.CommandTime;
            playerCommand.Execute(Player);
        }
        catch (Exception error)
        {
            // The command succeeded on the client, so the two records differ from now on.
            Session.Notify(new DesyncNotify { Details = $"{playerCommand}: {error.Message}" });
            throw;
        }
        Save();
    }

    public T GetServiceExecutor<T>()
    {
        var service = typeof(T).GetGenericArguments().FirstOrDefault() ?? throw new VokServiceException($"{typeof(T).Name} has no service as its type argument");
        // Services without a special executor use the generic class.
        var type = Array.Find(executorTypes, type => !type.IsAbstract && !type.IsGenericTypeDefinition && type.IsSubclassOf(typeof(T))) ?? typeof(T);
        return (T)(object)Session.OpenService(service, CreateExecutor(type));
    }

    public LatestUserResources GetLatestUserResources() => new(Player.Resources);

    public List<int> GetGotHasCardList() => Player.GotCardTypeIdList;

    public List<int> GetOpenedStageId() => Player.OpenedSideStageIdList;

    public bool UpdateOpenedStageId(List<int> addStageIds)
    {
        Player.OpenedSideStageIdList = [.. Player.OpenedSideStageIdList.Union(addStageIds)];
        Save();
        return true;
    }

    /// <summary>This server has no bonus campaigns.</summary>
    public BonusCampaignInfo GetBonusCampaignInfo(BonusCampaignType target) => null!;

    /// <summary>Also grants today's bonus after the answer, because a client that requests the settings can display the bonus.</summary>
    public LoginBonusSetting GetLoginBonusSetting()
    {
        var (account, session) = (Account, Session);
        Server.Post(() => session.RunWhenClientListens(() => new LoginBonuses(Server).GrantDailyBonus(account)));
        return LoginBonuses.Setting;
    }

    public OtherFriendInformation GetOtherPlayer(long targetUserId)
    {
        if (targetUserId == Account.Id)
            return new() { GetOtherPlayerResult = GetOtherPlayerResult.TargetIdMyself };
        return Server.Accounts.Find(targetUserId) is { } other
            ? new() { Player = other.Player, IsFriend = new Friendships(Server).Find(Account.Id, targetUserId) != null, LeagueRate = new Leagues(Server).GetRate(targetUserId) }
            : new() { GetOtherPlayerResult = GetOtherPlayerResult.NotFoundTargetUser };
    }

    public Player GetPlayerForVisit(long targetId) => Find(targetId).Player;

    public AccessDate GetLastAccessDate(long targetPlayerId) => new() { DateTime = Find(targetPlayerId).LastAccess };

    public GetUserProfileCommand.UserProfile GetUserProfile(long targetId)
    {
        var (account, player) = (Find(targetId), Find(targetId).Player);
        return new()
        {
            Id = targetId,
            Name = player.Name,
            Level = player.Field.GetCastleLevel(),
            LeagueRate = new Leagues(Server).GetRate(targetId),
            QuestData = player.QuestData,
            LeaderCardTypeId = player.LeaderCard?.Type.Id ?? 0,
            LastAccessDate = account.LastAccess,
        };
    }

    /// <summary>Ignores the type, because only message boards can be watched.</summary>
    public void UpdateWatcher(WatcherType type, long targetId) => Session.WatchedBoardOwnerIds.Add(targetId);

    public void ReleaseWatcher(WatcherType type, long targetId) => Session.WatchedBoardOwnerIds.Remove(targetId);

    public void ChangePlayerName(string newName)
    {
        if (!Player.IsValidUserName(newName, out var reason))
            throw new VokServiceException(reason);
        if (!Player.IsPermitChangeNameTime() || !Player.IsPermitChangeNameLevel())
            throw new VokServiceException("いまは名前を変更できません。");
        Player.ChangeName(newName);
        Save();
        // Friends' lists and message boards show the user's name.
        foreach (var friend in new Friendships(Server).GetFriendIds(Account.Id))
        {
            Server.Accounts.Find(friend)!.Session?.Notify(new NeedRefleshFriendListNotify());
            Server.Accounts.Find(friend)!.Session?.Notify(new NeedRefleshTimeLineNotify());
        }
    }

    public bool UpdateUserPushNotificationSetting(bool isIgnore)
    {
        var silent = Server.GetState<SilentUsers>().Ids;
        if (isIgnore)
            silent.Add(Account.Id);
        else
            silent.Remove(Account.Id);
        Server.Save<SilentUsers>();
        return isIgnore;
    }

    public BoostResourceCommand.BoostResult BoostResource(int requireGemsFromClient, int[] positions)
    {
        var result = Player.Field.BoostResourceFromServer(positions, requireGemsFromClient, TimeService.CommandTime);
        Save();
        return result;
    }

    public DateTime? SetBirthDate(int birthYear, int birthMonth)
    {
        if (!Player.IsValidBirthDate($"{birthYear}", $"{birthMonth}", out _, out _, out var reason))
            throw new VokCommonException(reason);
        var date = Server.GetState<BirthDates>().Dates[Account.Id] = new DateTime(birthYear, birthMonth, 1, 0, 0, 0, DateTimeKind.Utc);
        Server.Save<BirthDates>();
        return date;
    }

    public void ClickedNavigationAction(int priority, string property)
    {
    }

    public long GetLastReadDate(ReadDateType type, long targetId) => Server.GetState<ReadDates>().Get(Account.Id, type, targetId);

    public long GetAndUpdateLastReadDate(ReadDateType type, long targetId)
    {
        var now = Server.GetState<ReadDates>().Update(Account.Id, type, targetId);
        Server.Save<ReadDates>();
        return now;
    }

    private Account Find(long userId) => Server.Accounts.Find(userId) ?? throw new VokCommonException("対象ユーザーが見つかりませんでした。");

    // Some executors have only a constructor that takes the service's id. -1 is a placeholder: OpenService sets the id afterwards.
    private static ServiceExecutor CreateExecutor(Type type)
        => (ServiceExecutor)(type.GetConstructor(Type.EmptyTypes) is { } plain ? plain.Invoke(null) : Activator.CreateInstance(type, -1L)!);
}

/// <summary>Birth dates by user id. The day is always 1, because users enter only year and month.</summary>
public class BirthDates
{
    public Dictionary<long, DateTime> Dates { get; set; } = [];
}

/// <summary>Ids of users who have turned off push notifications.</summary>
public class SilentUsers
{
    public HashSet<long> Ids { get; set; } = [];
}

/// <summary>When each user last read lists such as the news, in <see cref="DateTime"/> ticks.</summary>
public class ReadDates
{
    public Dictionary<string, long> Ticks { get; set; } = [];

    public long Get(long userId, ReadDateType type, long targetId) => Ticks.GetValueOrDefault($"{userId} {type} {targetId}");

    public long Update(long userId, ReadDateType type, long targetId) => Ticks[$"{userId} {type} {targetId}"] = TimeService.UtcNow.Ticks;
}
