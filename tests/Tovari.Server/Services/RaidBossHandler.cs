/*
 * Lets a client plan, join and fight raid boss maps, with RaidBossMaps doing the work for the
 * session's account. Maps that are shown to the user go through Find and then GetMapForUser,
 * whereas the battle history reads the found map directly. Changes to the player's event record
 * follow one pattern: GetPlayer, modify, SavePlayer. Refills also call Save, because they are paid
 * for from the player's own resources.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Server;

public class RaidBossHandler : ServiceHandler, IRaidBossEventService
{
    /// <summary>
    /// Each read creates a new object over the same server, so a value set on one is not there at
    /// the next read.
    /// </summary>
    private RaidBossMaps RaidBossMaps => new(Server);

    public RaidBossEventPlayer GetPlayer() => RaidBossMaps.GetPlayer(Account.Id);

    public GetRaidBossEventMapCommand.Result GetEventMap(long eventMapId) => new() { EventMap = RaidBossMaps.GetMapForUser(RaidBossMaps.Find(eventMapId), Account.Id) };

    public RaidBossEventMap CreateEventMap(int strategyPlanningItemTypeId) => RaidBossMaps.Plan(Account, strategyPlanningItemTypeId);

    public bool LevelDown()
    {
        var record = GetPlayer();
        record.TryLevelDown();
        RaidBossMaps.SavePlayer(record);
        return true;
    }

    /// <summary>
    /// The stage type id is taken from the user's view of the map, by difficulty, and selects the
    /// base to load.
    /// </summary>
    public Player GetRaidBossStage(long eventMapId, Difficulty difficulty) =>
        ServerContent.LoadBase(RaidBossMaps.GetMapForUser(RaidBossMaps.Find(eventMapId), Account.Id).StageTypeIdDictionary![difficulty]);

    public RaidBossParticipationResult TryJoin(long eventMapId) => RaidBossMaps.Join(Account, eventMapId);

    public RaidBossEventRankingData GetRankingData(int eventId, RaidBossEventRankingType type) => RaidBossMaps.GetEventRanking(eventId, Account.Id, static _ => true);

    public RaidBossEventRankingData GetFriendRankingData(int eventId, RaidBossEventRankingType type)
    {
        // The new handler works for the same user only because it gets this session. The user's
        // own id is added, since he isn't his own friend and would otherwise be missing; without
        // friends, the ranking covers just him.
        var friends = new FriendHandler { Session = Session }.GetFriends().Select(static friend => friend.UserId).Append(Account.Id).ToHashSet();
        return RaidBossMaps.GetEventRanking(eventId, Account.Id, friends.Contains);
    }

    public bool ValidateCurrentEventMap() => RaidBossMaps.CloseExpiredMaps(Account);

    public SucceededRaidBossEventMapCommand.Result OnSucceededEventMap(long eventMapId) => RaidBossMaps.ClaimSpoils(Account, eventMapId);

    public RaidBossRequestResult RequestHelp(long eventMapId) => RaidBossMaps.RequestHelp(Account, eventMapId);

    public RaidBossEventLobbyInfo GetLobbyData() => RaidBossMaps.GetLobby(Account.Id);

    public bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId) => RefillChallengeResource(record => record.TryRecoveryChallengeResource(Player, itemTypeId));

    public bool RecoveryChallengeResource(int eventId) => RefillChallengeResource(record => record.TryRecoveryChallengeResource(Player));

    /// <summary>
    /// The spread copies the battles into a new collection, so battles added to the map later don't
    /// change this answer.
    /// </summary>
    public RaidBossEventBattleHistory GetBattleHistory(long eventMapId) => new([.. RaidBossMaps.Find(eventMapId).Battles]);

    public RaidBossEventBattleRanking GetBattleRanking(long eventMapId) => RaidBossMaps.GetMapRanking(eventMapId);

    public StartRaidBossEventStageCommand.Result StartStage(long eventMapId)
    {
        // The result is empty in any case, so a refusal has to come as an exception from this
        // call.
        RaidBossMaps.CheckCanStartBattle(Account, eventMapId);
        return new();
    }

    /// <summary>Refills the resource that the battles of the event cost.</summary>
    /// <param name="refill">Pays with gems or an item. Returns false if the refill isn't possible.</param>
    private bool RefillChallengeResource(Func<RaidBossEventPlayer, bool> refill)
    {
        var record = GetPlayer();
        // The delegate does the paying and the refilling on this record, so the same object must
        // be passed to SavePlayer. A false result skips both saves.
        if (!refill(record))
            return false;
        RaidBossMaps.SavePlayer(record);
        Save();
        return true;
    }
}
