using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A player's state in one raid event. The server's copy is authoritative.</summary>
public class RaidBossEventPlayer : IFlatSerializable<RaidBossEventPlayerData>, IEventPlayer, IBaseFlatSerializable
{
    public const int RECOVERY_GEM_COST = 25;
    public const int RESOURCE_MAX = 5;
    public const int PLAY_COURSE_COST = 1;
    public const int MAX_SETTING_LEVEL = 99;
    public const int INITIAL_SETTING_LEVEL = 1;
    public const ResourceType CREATE_MAP_COST_RESOURCE_TYPE = ResourceType.Wheat;

    private const string UNEXPECTED_STATE_MESSAGE = "Unexpeceted state !! :: ";

    /// <summary>The challenge resource grows by one every three hours.</summary>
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

    /// <summary>The level of the maps that the player plans.</summary>
    public int Level { get; private set; } = INITIAL_SETTING_LEVEL;

    /// <summary>How often the player has lowered his level since <see cref="ResetLevelDownCountDate"/>.</summary>
    public int LevelDownCount { get; private set; }

    public DateTime ResetLevelDownCountDate { get; private set; }

    public long TotalEventPoint { get; private set; }

    public TimedResource ChallengeResource { get; private set; }

    public DateTime RequestReinforcementsUpdatedDate { get; private set; }

    /// <summary>Id of the last map that the player has planned himself.</summary>
    public long ActiveOwnMap { get; private set; }

    /// <summary>Ids of the maps that the player has planned himself.</summary>
    public long[]? AvailableMaps { get; private set; }

    public Tovari.PriorityQueue<long, List<ItemSet>> NeedPopupPrizes { get; private set; } = new();

    /// <summary>Null if the masters don't contain the event.</summary>
    public RaidBossEventMaster? Event => raid ??= Master<RaidBossEventMaster>.GetOrDefault(EventId);

    public IEventMaster EventMaster => Event!;

    public ChallengeResourceInfo ChallengeResourceInfo { get; } = new(RESOURCE_MAX, RECOVERY_GEM_COST, PLAY_COURSE_COST);

    public int RemainingLevelDownCount => Math.Max(0, LevelDownLimit - LevelDownCount);

    /// <summary>The level that the player would have after lowering it.</summary>
    public int LoweredLevel => Math.Max(INITIAL_SETTING_LEVEL, Level - (Event?.LevelDownValue ?? 0));

    private int LevelDownLimit => Event?.LevelDownLimit ?? 0;

    public bool HasEnoughRecoveryCost(Player player) => player.Resources.Gems!.CanAfford(RECOVERY_GEM_COST);

    public Pair<long, List<ItemSet>>? GetNextTotalScoreReward(long score) =>
        EventPlayerRules.FindNextPrize(Event?.PointPrizes ?? [], score == -1 ? TotalEventPoint : score);

    /// <summary>Stores the prizes that the player has earned but not seen yet.</summary>
    public void SetNeedPopupPrizes(Tovari.PriorityQueue<long, List<ItemSet>>? prizes) => NeedPopupPrizes = prizes ?? new();

    public void SetChallengeResourceAmount(int resourceAmount, DateTime resourceLastAddedDate) =>
        ChallengeResource.SetAmount(resourceAmount, TimeService.ConvertServerDateToUtc(resourceLastAddedDate));

    public void SetRequestReinforcementsUpdatedDate(DateTime date) => RequestReinforcementsUpdatedDate = date;

    public void SetTotalScore(long totalScore) => TotalEventPoint = totalScore;

    /// <summary>Adds points to the player's total. The result receives the prizes that they unlock.</summary>
    public void AddPoints(long points, IRaidBossResult result)
    {
        var previousPoints = TotalEventPoint;
        TotalEventPoint += points;
        var earnedPrizes = (Event?.PointPrizes ?? []).Where(prize => previousPoints < prize.Key && prize.Key <= TotalEventPoint).OrderBy(static prize => prize.Key).ToList();
        result.PrizesKeys = earnedPrizes.ConvertAll(static prize => prize.Key);
        result.PrizesValues = earnedPrizes.ConvertAll(static prize => prize.Value);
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
        ChallengeResource.Deserialize(data.ChallengeResource ?? throw RecordVerifier.CreateError("the challenge resource", "is missing"));
        // Ignores 0, which stands for no date, and negative numbers, which stand for local times.
        if (data.RequestReinforcementsUpdatedDate is > 0 and var updated)
            RequestReinforcementsUpdatedDate = DateTime.FromBinary(updated);
        (Level, LevelDownCount, ActiveOwnMap) = (data.Level, data.LevelDownCount, data.ActiveOwnMap);
        ResetLevelDownCountDate = DateTime.FromBinary(data.ResetLevelDownCountDate);
        AvailableMaps = FlatArray.ToNumbers<long>(data.GetAvailableMapsBytes());
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public bool CanLevelDown() => Level > INITIAL_SETTING_LEVEL && LevelDownCount < LevelDownLimit;

    /// <summary>Lowers the player's level. Throws if that isn't allowed, and never returns false.</summary>
    public bool TryLevelDown()
    {
        if (Level <= INITIAL_SETTING_LEVEL)
            throw new VokCommonException("レベルはこれ以上下げられません", true);
        if (LevelDownCount >= LevelDownLimit)
            throw new VokCommonException("難易度を下げられる上限を超えています", true);
        Level = LoweredLevel;
        LevelDownCount++;
        return true;
    }

    /// <summary>Resets <see cref="LevelDownCount"/> if a new day has begun.</summary>
    /// <param name="time">Server time, because the device's clock could give another day.</param>
    public bool TryResetLevelDownCount(DateTime time)
    {
        var startHour = Event?.LevelDownLimitResetHours ?? 0;
        if (GetDay(time, startHour) <= GetDay(ResetLevelDownCountDate, startHour))
            return false;
        (LevelDownCount, ResetLevelDownCountDate) = (0, time);
        return true;
    }

    /// <summary>Raises or lowers the player's level at the end of a map that he planned.</summary>
    public void ChangeLevel(RaidBossEventMap eventMap, bool success)
    {
        if (!IsMineRaidBossEventMap(eventMap))
            return;
        if (success && eventMap.IsAlive())
        {
            LogService.LogError("作戦マップの防衛力が0以上なのでレベルが上昇できません: mapid" + eventMap.MapId);
            return;
        }
        if (!success && !eventMap.IsEnd())
        {
            LogService.LogError("作戦マップの有効期限内なのでレベルが減少できません: mapid" + eventMap.MapId);
            return;
        }
        var change = success ? eventMap.MapType?.Prize : -eventMap.MapType?.Penalty;
        Level = Math.Clamp(Level + (change ?? 0), INITIAL_SETTING_LEVEL, MAX_SETTING_LEVEL);
    }

    public bool IsMineRaidBossEventMap(RaidBossEventMap eventMap) => eventMap.OwnerPlayerId == UserId;

    /// <summary>Sets <see cref="ActiveOwnMap"/>, not a level.</summary>
    /// <param name="id">Id of the map that the player has planned.</param>
    public void SetActiveOwnLevel(long id)
    {
        ActiveOwnMap = id;
        if (AvailableMaps?.Contains(id) != true)
            AvailableMaps = [.. AvailableMaps ?? [], id];
    }

    public Pair<ResourceType, int> GetCreateMapCost() => new(CREATE_MAP_COST_RESOURCE_TYPE, Event?.CreateMapCost.GetValue(Level) ?? 0);

    public bool HasEnoughCreateMapCost(Player player) =>
        GetCreateMapCost() is var cost && player.Resources.GetResourceByType(cost.t1)!.CanAfford(cost.t2);

    /// <summary>Subtracts the wheat and, if one is used, the planning item. Throws without subtracting anything if the player lacks either.</summary>
    public void PayCreateMapCost(Player player, StrategyPlanningItemType useStrategyPlanningItemType)
    {
        if (!HasEnoughCreateMapCost(player))
            throw new InvalidOperationException(UNEXPECTED_STATE_MESSAGE + "not enough resource.");
        var needsItem = useStrategyPlanningItemType.SettingType != StrategyPlanningSettingType.Dummy;
        var (category, itemId) = (ItemBox.CategoryType.StrategyPlanningItem, useStrategyPlanningItemType.Id);
        if (needsItem && player.ItemBox.GetItemCount(category, itemId) < 1)
            throw new InvalidOperationException(UNEXPECTED_STATE_MESSAGE + "not enough strategyPlanningItem.");
        var (type, amount) = GetCreateMapCost();
        player.Resources.GetResourceByType(type)!.Subtract(amount, ResourceChangeReason.RAIDBOSS_EVENT_CREATE_MAP_COST);
        if (needsItem)
            player.ItemBox.SubtructItem(category, itemId, 1, ResourceChangeReason.RAIDBOSS_EVENT_USE_STRATEGY_PLANNING_ITEM);
    }

    public bool HasEnoughPlayCost() => ChallengeResource.CanAfford(PLAY_COURSE_COST);

    /// <summary>Pays for a battle. Not called for a player's first battle on a map, which is free.</summary>
    public void PayPlayStageCost()
    {
        if (!HasEnoughPlayCost())
            throw new InvalidOperationException($"{UNEXPECTED_STATE_MESSAGE}not enough ChallengeResource. {ChallengeResource}");
        EventPlayerRules.Pay(ChallengeResource, PLAY_COURSE_COST, ResourceChangeReason.RAIDBOSS_EVENT_BATTLE_COST);
    }

    public bool TryRecoveryChallengeResource(Player player)
        => this.TryRefillWithGems(player, ResourceChangeReason.RAIDBOSS_EVENT_RECOVERY_COST, ResourceChangeReason.RAIDBOSS_EVENT_RECOVERY);

    public bool TryRecoveryChallengeResource(Player player, int itemTypeId) => this.TryUseRecoveryItem(player, itemTypeId);

    /// <summary>
    /// Returns the date of the day to which the time belongs. Days begin at <paramref name="startHour"/>. A date that was never set remains the
    /// default, because no hours can be subtracted from it.
    /// </summary>
    private static DateTime GetDay(DateTime time, int startHour) => time.Ticks < TimeSpan.FromHours(startHour).Ticks ? default : time.AddHours(-startHour).Date;
}
