/*
 * Connects the raid boss requests of a client to Raids, adding the session's account or its id
 * where needed. Requests that change the player's event record fetch it with GetPlayer, modify it
 * and pass it to Raids.Keep. Two other desks help out, and both are given this session: FriendDesk
 * supplies the friends for a ranking, and CampaignDesk reports a battle that was left unfinished.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Server;

public class RaidBossDesk : Desk, IRaidBossEventService
{
    /// <summary>
    /// Each read creates a new object, so nothing can be remembered in it between two calls.
    /// </summary>
    private Raids Raids => new(Server);

    public RaidBossEventPlayer GetPlayer() => Raids.GetPlayer(Account.Id);

    public GetRaidBossEventMapCommand.Result GetEventMap(long eventMapId) => new() { EventMap = Raids.Show(Raids.Find(eventMapId), Account.Id) };

    public RaidBossEventMap CreateEventMap(int strategyPlanningItemTypeId) => Raids.Plan(Account, strategyPlanningItemTypeId);

    public bool LevelDown()
    {
        var record = GetPlayer();
        record.TryLevelDown();
        Raids.Keep(record);
        return true;
    }

    public Player GetRaidBossStage(long eventMapId, Difficulty difficulty) =>
        ServerContent.LoadBase(Raids.Show(Raids.Find(eventMapId), Account.Id).StageTypeIdDictionary![difficulty]);

    public RaidBossParticipationResult TryJoin(long eventMapId) => Raids.Join(Account, eventMapId);

    public RaidBossEventRankingData GetRankingData(int eventId, RaidBossEventRankingType type) => Raids.RankAll(eventId, Account.Id, static _ => true);

    public RaidBossEventRankingData GetFriendRankingData(int eventId, RaidBossEventRankingType type)
    {
        // The user's own id is added so that the ranking includes him: user 3 with friends 5 and 8
        // gives the set 5, 8, 3.
        var friends = new FriendDesk { Session = Session }.GetFriends().Select(static friend => friend.UserId).Append(Account.Id).ToHashSet();
        return Raids.RankAll(eventId, Account.Id, friends.Contains);
    }

    public bool ValidateCurrentEventMap()
    {
        // An unfinished battle is reported first, so that Validate runs after its results are in.
        if (Raids.TakeUnfinished(Account) is { } battle)
            new CampaignDesk { Session = Session }.ReportResults(battle);
        return Raids.Validate(Account);
    }

    public SucceededRaidBossEventMapCommand.Result OnSucceededEventMap(long eventMapId) => Raids.Storm(Account, eventMapId);

    public RaidBossRequestResult RequestHelp(long eventMapId) => Raids.Call(Account, eventMapId);

    public RaidBossEventLobbyInfo GetLobbyData() => Raids.GetLobby(Account.Id);

    public bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId) => Refill(record => record.TryRecoveryChallengeResource(Player, itemTypeId));

    public bool RecoveryChallengeResource(int eventId) => Refill(record => record.TryRecoveryChallengeResource(Player));

    public RaidBossEventBattleHistory GetBattleHistory(long eventMapId) => new([.. Raids.Find(eventMapId).Battles]);

    public RaidBossEventBattleRanking GetBattleRanking(long eventMapId) => Raids.Rank(eventMapId);

    public StartRaidBossEventStageCommand.Result StartStage(long eventMapId)
    {
        // The answer carries no data, so only an exception from this check can stop the start.
        Raids.CheckStart(Account, eventMapId);
        return new();
    }

    /// <summary>
    /// The refill may change both the event record and the player, so success needs Keep and Save.
    /// If it returns false, neither is called.
    /// </summary>
    private bool Refill(Func<RaidBossEventPlayer, bool> refill)
    {
        var record = GetPlayer();
        if (!refill(record))
            return false;
        Raids.Keep(record);
        Save();
        return true;
    }
}
