using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>Manages the maps of the raid event.</summary>
public sealed partial class RaidBossMaps(GameServer server)
{
    private const int MAX_JOINED_MAPS = 5;
    private const int MAX_LISTED_ENDED_MAPS = 20;

    private RaidBossBook Book => server.GetState<RaidBossBook>();

    private static RaidBossEventMaster Event => RaidBossEventMaster.GetCurrent() ?? throw new VokCommonException("イベント期間外です");

    public void Save() => server.Save<RaidBossBook>();

    public RaidedMap Find(long mapId) => Book.Maps.GetValueOrDefault(mapId) ?? throw new VokCommonException("作戦が終了しています。");

    public RaidBossEventPlayer GetPlayer(long userId)
    {
        var record = Book.Players.TryGetValue(userId, out var saved) ? SerializeUtils.GetObject<RaidBossEventPlayer>(saved)! : null;
        if (record?.EventId != Event.Id)
            record = new RaidBossEventPlayer(userId, Event.Id);
        record.TryResetLevelDownCount(TimeService.UtcNow);
        return record;
    }

    public void SavePlayer(RaidBossEventPlayer record)
    {
        Book.Players[record.UserId] = SerializeUtils.GetByteArray(record);
        if (!Book.Points.TryGetValue(record.EventId, out var points))
            Book.Points.Add(record.EventId, points = []);
        points[record.UserId] = record.TotalEventPoint;
        Save();
    }

    /// <summary>Returns the map with the user's own state in it.</summary>
    public RaidBossEventMap GetMapForUser(RaidedMap raid, long userId)
    {
        var type = Master<RaidBossEventMapType>.Get(raid.TypeId);
        var map = RaidBossEventMap.CreatePlannedMap(raid.Id, type, raid.Level, raid.OwnerId, server.Accounts.Find(raid.OwnerId)?.Player.Name, raid.Planned);
        var member = raid.Members.GetValueOrDefault(userId);
        map.SubtractHp(raid.Damage);
        // Members other than the owner get nothing for a defeated map that they never attacked, so they no longer count as participants.
        var isParticipant = raid.OwnerId == userId || member != null && (member.HasAttacked || map.IsAlive());
        map.SetMembersCount(raid.Members.Count, isParticipant, member?.HasSpoils == true);
        map.SetFirstTimeAttack(member?.HasAttacked != true);
        map.SetLastAttackdedDifficulty(member?.LastFort ?? Difficulty.None);
        if (raid.Called is { } called)
            map.SetLastRequestDate(called);
        return map;
    }

    /// <summary>Returns the user's maps and those that he is invited to. Of the maps that are over, only the latest are included.</summary>
    public RaidBossEventLobbyInfo GetLobby(long userId)
    {
        var maps = Book.Maps.Values.Select(raid => (Raid: raid, Map: GetMapForUser(raid, userId))).Where(entry => entry.Map.Joined || entry.Raid.Called != null && entry.Map.CanJoin())
            .Select(static entry => entry.Map).ToList();
        var excessEndedMaps = maps.Where(static map => map.IsOver()).OrderByDescending(static map => map.EndDate).Skip(MAX_LISTED_ENDED_MAPS).ToHashSet();
        return new([.. maps.Where(map => !excessEndedMaps.Contains(map))]);
    }

    /// <summary>Creates a map for the user and subtracts its price.</summary>
    public RaidBossEventMap Plan(Account account, int itemTypeId)
    {
        var record = GetPlayer(account.Id);
        if (!Event.IsPlayable())
            throw new VokCommonException("イベント期間外です");
        if (Book.Maps.Values.Any(raid => raid.OwnerId == account.Id && GetMapForUser(raid, account.Id).IsActiveParticipant()))
            throw new VokCommonException("既に作戦を立案しています。");
        if (StrategyPlanningItemType.GetList(record.EventId).FirstOrDefault(plan => plan.Id == itemTypeId) is not { } item)
            throw new VokServiceException($"The event has no {nameof(StrategyPlanningItemType)} {itemTypeId}");
        record.PayCreateMapCost(account.Player, item);
        server.Accounts.Save(account);
        // Dummy stands for planning without an item. The map then has a random type.
        var raid = Add(account.Id, record.Level, item.SettingType == StrategyPlanningSettingType.Dummy ? ChooseRandomMapTypeId(record.EventId) : item.EventMapId);
        record.SetActiveOwnLevel(raid.Id);
        SavePlayer(record);
        return GetMapForUser(raid, account.Id);
    }

    public RaidedMap Add(long ownerId, int level, int typeId)
    {
        var raid = new RaidedMap { Id = ++Book.LastMapId, TypeId = typeId, Level = level, OwnerId = ownerId, Planned = TimeService.UtcNow };
        Book.Maps.Add(raid.Id, raid);
        Save();
        return raid;
    }

    public RaidBossParticipationResult Join(Account account, long mapId)
    {
        var raid = Find(mapId);
        var map = GetMapForUser(raid, account.Id);
        if (!map.CanJoin())
            return RaidBossParticipationResult.ALREADY_OVER;
        if (raid.Members.ContainsKey(account.Id))
            return RaidBossParticipationResult.SUCCESS;
        // From here on, Joined is true only for the owner. He needs no call for help, and the maximum number of maps doesn't apply to him.
        if (!map.Joined && raid.Called == null)
            return RaidBossParticipationResult.NOT_INVITED;
        if (raid.Members.Count >= map.MapType!.MaxMembers)
            return RaidBossParticipationResult.FULL;
        if (!map.Joined && Book.Maps.Values.Count(other => other.Members.ContainsKey(account.Id) && GetMapForUser(other, account.Id).IsActiveParticipant()) >= MAX_JOINED_MAPS)
            return RaidBossParticipationResult.TOO_MANY_ROOMS;
        raid.Members.Add(account.Id, new());
        Save();
        NotifyUsers(raid, changedHistory: false);
        return RaidBossParticipationResult.SUCCESS;
    }

    public RaidBossRequestResult RequestHelp(Account account, long mapId)
    {
        var raid = Find(mapId);
        var result = GetMapForUser(raid, account.Id).CheckHelpRequest(account.Id, TimeService.UtcNow, out _);
        if (result == RaidBossRequestResult.SUCCESS)
        {
            raid.Called = TimeService.UtcNow;
            Save();
            NotifyUsers(raid, changedHistory: false);
        }
        return result;
    }

    /// <summary>Closes the user's own maps that weren't defeated in time, which may lower his level.</summary>
    /// <returns>Whether a map has changed the user's level since the last call.</returns>
    public bool CloseExpiredMaps(Account account)
    {
        foreach (var raid in Book.Maps.Values.Where(raid => raid.OwnerId == account.Id && !raid.IsClosed).ToList())
        {
            if (GetMapForUser(raid, account.Id) is var map && map.IsAlive() && map.IsEnd())
                Close(raid, map, success: false);
        }
        var isChanged = Book.ChangedLevels.Remove(account.Id);
        Save();
        return isChanged;
    }

    private void Close(RaidedMap raid, RaidBossEventMap map, bool success)
    {
        raid.IsClosed = true;
        var record = GetPlayer(raid.OwnerId);
        var before = record.Level;
        record.ChangeLevel(map, success);
        if (record.Level != before)
            Book.ChangedLevels.Add(raid.OwnerId);
        SavePlayer(record);
    }

    private static int ChooseRandomMapTypeId(int eventId)
    {
        var types = Master<RaidBossEventMapType>.GetList().FindAll(type => type.EventId == eventId);
        return types[RaidBossEventUtils.GetRandomIndex([.. types.Select(static type => (int)type.AppearanceRate)])].Id;
    }

    private void NotifyUsers(RaidedMap raid, bool changedHistory)
    {
        var map = GetMapForUser(raid, raid.OwnerId);
        foreach (var account in server.Accounts.All.Where(static account => account.Session != null))
        {
            var isParticipant = raid.OwnerId == account.Id || raid.Members.ContainsKey(account.Id);
            // After a call for help, every user can have the map in his list.
            if (isParticipant || raid.Called != null)
                account.Session!.Notify(new RaidBossChangeNotify { MapId = raid.Id, Hp = map.Hp, MembersCount = map.MembersCount, ChangedHistory = isParticipant && changedHistory });
        }
    }
}
