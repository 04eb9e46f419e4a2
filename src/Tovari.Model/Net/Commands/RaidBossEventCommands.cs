/*
 * Wraps the operations of the raid boss event as commands, each of which makes a single call to
 * IRaidBossEventService and returns its answer. Commands about a particular map carry that map's
 * id, while the event ranking and the recovery of the challenge resource carry an event id. A map
 * can be created or joined, its stage fetched and started, help requested, and the rewards claimed
 * once it is defeated. Only the event ranking chooses between two service methods; elsewhere the
 * rules, and the choice of the player, lie with the service.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

[WireType]
public class GetRaidBossEventPlayerCommand : ServiceFunctionCommand<RaidBossEventPlayer, IRaidBossEventService>
{
    public override RaidBossEventPlayer Execute(IRaidBossEventService service) => service.GetPlayer();
}

[WireType]
public class GetRaidBossLobbyDataCommand : ServiceFunctionCommand<RaidBossEventLobbyInfo, IRaidBossEventService>
{
    public override RaidBossEventLobbyInfo Execute(IRaidBossEventService service) => service.GetLobbyData();
}

[WireType]
public class GetRaidBossEventMapCommand(long mapId) : ServiceFunctionCommand<GetRaidBossEventMapCommand.Result, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override GetRaidBossEventMapCommand.Result Execute(IRaidBossEventService service) => service.GetEventMap(mapId);

    /// <summary>
    /// The wrapper keeps two cases apart: a Result whose EventMap is null means that the service
    /// answered without a map, while a null Result is what a failed request leaves.
    /// </summary>
    [WireType]
    public class Result
    {
        public RaidBossEventMap? EventMap { get; set; }
    }
}

/// <summary>Queries whether a finished map has changed the player's level in the event since the last query.</summary>
[WireType]
public class ValidateCurrentEventMapCommand : ServiceFunctionCommand<bool, IRaidBossEventService>
{
    /// <summary>
    /// The answer covers only the time since the last query, so a caller must act on true at once
    /// or remember it: asking again may give false.
    /// </summary>
    public override bool Execute(IRaidBossEventService service) => service.ValidateCurrentEventMap();
}

/// <summary>
/// Takes the type id of an item, not a map id. The new map is returned directly, without the
/// wrapper that GetRaidBossEventMapCommand uses.
/// </summary>
[WireType]
public class CreateRaidBossEventMapCommand(int strategyPlanningItemTypeId) : ServiceFunctionCommand<RaidBossEventMap, IRaidBossEventService>
{
    private readonly int strategyPlanningItemTypeId = strategyPlanningItemTypeId;

    public override RaidBossEventMap Execute(IRaidBossEventService service) => service.CreateEventMap(strategyPlanningItemTypeId);
}

/// <summary>
/// Carries neither a level nor an amount, so the service decides how far the level falls.
/// </summary>
[WireType]
public class DownRaidBossEventLevelCommand : ServiceFunctionCommand<bool, IRaidBossEventService>
{
    public override bool Execute(IRaidBossEventService service) => service.LevelDown();
}

/// <summary>
/// Delivers no battle data, as its Result is empty; the stage itself comes from
/// GetRaidBossStageCommand.
/// </summary>
[WireType]
public class StartRaidBossEventStageCommand(long eventMapId) : ServiceFunctionCommand<StartRaidBossEventStageCommand.Result, IRaidBossEventService>
{
    private readonly long eventMapId = eventMapId;

    public override StartRaidBossEventStageCommand.Result Execute(IRaidBossEventService service) => service.StartStage(eventMapId);

    /// <summary>Has no content: the response only confirms that the battle may start.</summary>
    [WireType]
    public class Result;
}

[WireType]
public class TryJoinRaidBossMapCommand(long mapId) : ServiceFunctionCommand<RaidBossParticipationResult, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override RaidBossParticipationResult Execute(IRaidBossEventService service) => service.TryJoin(mapId);
}

/// <summary>
/// The stage arrives as a Player, the type that RequestVisitStartCommand also returns for a visited
/// base. The difficulty goes along with the map id, so a stage fetched for one difficulty must not
/// be reused for another.
/// </summary>
[WireType]
public class GetRaidBossStageCommand(long mapId, Difficulty difficulty) : ServiceFunctionCommand<Player, IRaidBossEventService>
{
    private readonly long mapId = mapId;
    private readonly Difficulty difficulty = difficulty;

    public override Player Execute(IRaidBossEventService service) => service.GetRaidBossStage(mapId, difficulty);
}

[WireType]
public class RaidBossRequestHelpCommand(long mapId) : ServiceFunctionCommand<RaidBossRequestResult, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override RaidBossRequestResult Execute(IRaidBossEventService service) => service.RequestHelp(mapId);
}

/// <summary>Claims the player's rewards for a defeated map.</summary>
[WireType]
public class SucceededRaidBossEventMapCommand(long mapId) : ServiceFunctionCommand<SucceededRaidBossEventMapCommand.Result, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override SucceededRaidBossEventMapCommand.Result Execute(IRaidBossEventService service) => service.OnSucceededEventMap(mapId);

    /// <summary>
    /// Numbered by position from SUCCESS = 0 to HAVE_NOT_ATTACKED = 5, so add new members at the
    /// end.
    /// </summary>
    public enum Reason : byte
    {
        SUCCESS,
        STILL_ALIVE,
        ALREADY_OVER,
        ALREADY_SUCCEEDED,
        ALREADY_FAILED,
        HAVE_NOT_ATTACKED,
    }

    [WireType]
    public class Result
    {
        /// <summary>
        /// Starts as SUCCESS, because that member is 0. A new Result thus reports Success as true
        /// until a refusal is set here.
        /// </summary>
        public Reason Reason { get; set; }

        /// <summary>
        /// May be null, and Success doesn't take it into account, so test it separately before use.
        /// </summary>
        public RaidBossMapResult? RaidBossBattleResult { get; set; }

        /// <summary>
        /// Derived from Reason alone. The property has the same name as its type: the first Reason
        /// is the property's value, and the second, before the dot, is the enum.
        /// </summary>
        public bool Success => Reason == Reason.SUCCESS;
    }
}

[WireType]
public class GetRaidBossEventBattleHistoryCommand(long mapId) : ServiceFunctionCommand<RaidBossEventBattleHistory, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override RaidBossEventBattleHistory Execute(IRaidBossEventService service) => service.GetBattleHistory(mapId);
}

/// <summary>
/// Ranks the battles of a single map; GetRaidBossEventRankingCommand works on a whole event.
/// </summary>
[WireType]
public class GetRaidBossEventBattleRankingCommand(long mapId) : ServiceFunctionCommand<RaidBossEventBattleRanking, IRaidBossEventService>
{
    private readonly long mapId = mapId;

    public override RaidBossEventBattleRanking Execute(IRaidBossEventService service) => service.GetBattleRanking(mapId);
}

/// <summary>
/// Has no constructor with arguments, so callers set the properties before sending. Any that they
/// leave out go to the service with their initial values.
/// </summary>
[WireType]
public class GetRaidBossEventRankingCommand : ServiceFunctionCommand<RaidBossEventRankingData, IRaidBossEventService>
{
    /// <summary>
    /// Starts at -1, so an id that was never set can be told from event 0.
    /// </summary>
    public int EventId { get; set; } = -1;

    public RaidBossEventRankingType RankingType { get; set; }

    public RaidBossEventRankingFocusType FocusType { get; set; }

    /// <summary>
    /// Only Friends selects the friend ranking; every other focus value goes to GetRankingData.
    /// FocusType isn't passed to either method, so a new focus value would get the general ranking
    /// until a case is added here.
    /// </summary>
    public override RaidBossEventRankingData Execute(IRaidBossEventService service) => FocusType == RaidBossEventRankingFocusType.Friends
        ? service.GetFriendRankingData(EventId, RankingType)
        : service.GetRankingData(EventId, RankingType);
}

/// <summary>Spends gems to refill the resource that the event's battles cost.</summary>
[WireType]
public class RaidBossEventRecoveryChallengeResourceCommand(int eventId) : ServiceFunctionCommand<bool, IRaidBossEventService>
{
    private readonly int eventId = eventId;

    /// <summary>
    /// False can be the service's answer, but it is also the default result of a failed request;
    /// the future's Exception tells the two apart.
    /// </summary>
    public override bool Execute(IRaidBossEventService service) => service.RecoveryChallengeResource(eventId);
}

/// <summary>
/// The counterpart of RaidBossEventRecoveryChallengeResourceCommand that names an item type to use
/// instead of spending gems.
/// </summary>
[WireType]
public class RaidBossEventRecoveryChallengeResourceByItemCommand(int eventId, int itemTypeId) : ServiceFunctionCommand<bool, IRaidBossEventService>
{
    private readonly int eventId = eventId;
    private readonly int itemTypeId = itemTypeId;

    public override bool Execute(IRaidBossEventService service) => service.RecoveryChallengeResourceByItem(eventId, itemTypeId);
}
