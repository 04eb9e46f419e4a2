using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A player's state in one raid. A server keeps it, and the game follows.</summary>
public partial class RaidBossEventPlayer : IFlatSerializable<RaidBossEventPlayerData>, IEventPlayer, IBaseFlatSerializable
{
    public const int RECOVERY_GEM_COST = 25;
    public const int RESOURCE_MAX = 5;
    public const int PLAY_COURSE_COST = 1;
    public const int MAX_SETTING_LEVEL = 99;
    public const int INITIAL_SETTING_LEVEL = 1;
    public const ResourceType CREATE_MAP_COST_RESOURCE_TYPE = ResourceType.Wheat;

    /// <summary>A unit comes back every three hours.</summary>
    public static readonly FixedPoint RESOURCE_CHARGE_SPAN_SECONDS = FixedPoint.Create(10800);

    private RaidBossEventMaster? raid;

    public RaidBossEventPlayer()
    {
        ChallengeResource = new TimedResource(RESOURCE_CHARGE_SPAN_SECONDS, ResourceType.RaidBossEventResource);
        ChallengeResource.SetMaxAmount(RESOURCE_MAX);
        ChallengeResource.ForceMax();
    }

    public RaidBossEventPlayer(long userId, int eventId) : this() => (UserId, EventId) = (userId, eventId);

    public long UserId { get; private set; }

    public int EventId { get; private set; }

    /// <summary>The level of the maps that he plans.</summary>
    public int Level { get; private set; } = INITIAL_SETTING_LEVEL;

    /// <summary>How often he has lowered it since <see cref="ResetLevelDownCountDate"/>.</summary>
    public int LevelDownCount { get; private set; }

    public DateTime ResetLevelDownCountDate { get; private set; }

    public long TotalEventPoint { get; private set; }

    public TimedResource ChallengeResource { get; private set; }

    public DateTime RequestReinforcementsUpdatedDate { get; private set; }

    /// <summary>The map that he has planned himself.</summary>
    public long ActiveOwnMap { get; private set; }

    public long[]? AvailableMaps { get; private set; }

    public Tovari.PriorityQueue<long, List<ItemSet>> NeedPopupPrizes { get; private set; } = new();

    /// <summary>Null when the masters don't know it.</summary>
    public RaidBossEventMaster? Event => raid ??= Master<RaidBossEventMaster>.GetOrDefault(EventId);

    public IEventMaster EventMaster => Event!;

    public ChallengeResourceInfo ChallengeResourceInfo { get; } = new(RESOURCE_MAX, RECOVERY_GEM_COST, PLAY_COURSE_COST);

    public bool HasEnoughRecoveryCost(Player player) => player.Resources.Gems!.CanAfford(RECOVERY_GEM_COST);

    public Pair<long, List<ItemSet>>? GetNextTotalScoreReward(long score) =>
        EventPlayerRules.FindNextPrize(Event?.PointPrizes ?? [], score == -1 ? TotalEventPoint : score);

    /// <summary>Takes over the prizes that a battle has reached, to be shown.</summary>
    public void SetNeedPopupPrizes(Tovari.PriorityQueue<long, List<ItemSet>>? prizes) => NeedPopupPrizes = prizes ?? new();

    public void SetChallengeResourceAmount(int resourceAmount, DateTime resourceLastAddedDate) =>
        ChallengeResource.SetAmount(resourceAmount, TimeService.ReadServerDate(resourceLastAddedDate));

    public void SetRequestReinforcementsUpdatedDate(DateTime date) => RequestReinforcementsUpdatedDate = date;

    public void SetTotalScore(long totalScore) => TotalEventPoint = totalScore;

    /// <summary>Adds what a battle or a map was worth, and tells the result which prizes that reaches.</summary>
    public void AddPoints(long points, IRaidBossResult result)
    {
        var before = TotalEventPoint;
        TotalEventPoint += points;
        var reached = (Event?.PointPrizes ?? []).Where(prize => before < prize.Key && prize.Key <= TotalEventPoint).OrderBy(static prize => prize.Key).ToList();
        result.PrizesKeys = reached.ConvertAll(static prize => prize.Key);
        result.PrizesValues = reached.ConvertAll(static prize => prize.Value);
    }

    public Offset<RaidBossEventPlayerData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var resource = ChallengeResource.Serialize(fbb, false);
        var maps = AvailableMaps == null ? default : RaidBossEventPlayerData.CreateAvailableMapsVector(fbb, AvailableMaps);
        var player = RaidBossEventPlayerData.CreateRaidBossEventPlayerData(
            fbb, UserId, EventId, resource, RequestReinforcementsUpdatedDate.ToBinary(), TotalEventPoint, Level, LevelDownCount, ActiveOwnMap, maps,
            ResetLevelDownCountDate.ToBinary());
        if (finalize)
            RaidBossEventPlayerData.FinishRaidBossEventPlayerDataBuffer(fbb, player);
        return player;
    }

    public void Deserialize(RaidBossEventPlayerData data)
    {
        (UserId, EventId, TotalEventPoint) = (data.UserId, data.EventId, data.TotalScore);
        ChallengeResource = new TimedResource();
        ChallengeResource.Deserialize(data.ChallengeResource ?? throw RecordVerifier.Damaged("the challenge resource", "is missing"));
        RequestReinforcementsUpdatedDate = DateTime.FromBinary(data.RequestReinforcementsUpdatedDate);
        (Level, LevelDownCount, ActiveOwnMap) = (data.Level, data.LevelDownCount, data.ActiveOwnMap);
        ResetLevelDownCountDate = DateTime.FromBinary(data.ResetLevelDownCountDate);
        AvailableMaps = FlatArray.ReadNumbers<long>(data.GetAvailableMapsBytes());
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
