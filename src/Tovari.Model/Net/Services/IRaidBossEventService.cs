/*
 * Declares the calls of the raid boss event: creating and joining maps, starting stages, asking
 * for help, and reading rankings and histories. Most calls name a map by its eventMapId, while
 * rankings and resource refills go by eventId.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

public interface IRaidBossEventService : Service
{
    RaidBossEventPlayer GetPlayer();

    GetRaidBossEventMapCommand.Result GetEventMap(long eventMapId);

    RaidBossEventMap CreateEventMap(int strategyPlanningItemTypeId);

    bool LevelDown();

    /// <summary>
    /// The boss stage comes as a Player, the same type as a player's record.
    /// </summary>
    Player GetRaidBossStage(long eventMapId, Difficulty difficulty);

    RaidBossParticipationResult TryJoin(long eventMapId);

    RaidBossEventRankingData GetRankingData(int eventId, RaidBossEventRankingType type);

    /// <summary>
    /// Has the same parameters and result type as GetRankingData, but covers friends.
    /// </summary>
    RaidBossEventRankingData GetFriendRankingData(int eventId, RaidBossEventRankingType type);

    /// <summary>Returns whether a finished map has changed the player's level in the event since the last call.</summary>
    bool ValidateCurrentEventMap();

    SucceededRaidBossEventMapCommand.Result OnSucceededEventMap(long eventMapId);

    RaidBossRequestResult RequestHelp(long eventMapId);

    RaidBossEventLobbyInfo GetLobbyData();

    bool RecoveryChallengeResourceByItem(int eventId, int itemTypeId);

    bool RecoveryChallengeResource(int eventId);

    RaidBossEventBattleHistory GetBattleHistory(long eventMapId);

    RaidBossEventBattleRanking GetBattleRanking(long eventMapId);

    StartRaidBossEventStageCommand.Result StartStage(long eventMapId);
}
