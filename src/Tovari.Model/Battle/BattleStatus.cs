namespace Tovari;

/// <summary>The timer, the loot and the end of a battle. Only the first cause that ends a battle counts.</summary>
public class BattleStatus(
    Field field, Player attackerPlayer, Scheduler scheduler, int rngSeed, BattleMode battleMode, DateTime multiSearchedTime)
{
    public const int MATCH_TIME_SECONDS = 180;
    public const int MATCH_DURATION = MATCH_TIME_SECONDS * Scheduler.FIXED_FPS;
    public const int MATCH_DURATION_INFINITY = -1;

    /// <summary>Value of <see cref="FramesLeft"/> in battles without a time limit.</summary>
    private const int INFINITE_FRAMES = 499950;

    /// <summary>Loot by type, limited to <see cref="Field.MaxPotentialResourcesLooted"/>, and the trophies won.</summary>
    private readonly Dictionary<ResourceType, BaseResource> stolenResources = [];

    private readonly Dictionary<ResourceType, int> resourcesBeforeBattle = [];

    /// <summary>Raised once per simulated second.</summary>
    public event Action? TimeChangeObservers;

    public event Action<BattleResult.BattleEndCauseType>? BattleEndObservers;

    /// <summary>Raised before <see cref="BattleEndObservers"/>.</summary>
    public event Action<BattleResult.BattleEndCauseType>? PriorityBattleEndObservers;

    /// <summary>Raised once, after the attacker has received his rewards.</summary>
    public event Action<BattleResult.BattleEndCauseType>? ProcessBattleEndObservers;

    public int RngSeed { get; set; } = rngSeed;

    public bool IsStartedBattle { get; set; }

    public Scheduler Scheduler => scheduler;

    public BattleResult BattleResult => @field.BattlePlayer!.BattleResult;

    public bool IsBattleOver => BattleResult.EndCause != BattleResult.BattleEndCauseType.NOT_OVER;

    public int FramesLeft => scheduler.IsInfinity ? INFINITE_FRAMES : MATCH_DURATION - scheduler.GameTime;

    /// <summary>
    /// Loot from storages. Like <see cref="StolenProducerResources"/>, it isn't limited to <see cref="Field.MaxPotentialResourcesLooted"/>.
    /// </summary>
    public Dictionary<ResourceType, int> StolenStorageResources { get; } = [];

    public Dictionary<ResourceProduceBuilding, Dictionary<ResourceType, int>> StolenProducerResources { get; } = [];

    /// <summary>Ids of all card types that the attacker had ever received before he got the rewards.</summary>
    public List<int> GotCardTypeIdListBeforeBattle { get; set; } = [];

    public void StartBattle()
    {
        if (IsStartedBattle)
        {
            LogService.LogWarning("this.IsStartedBattle == true!!!!!!!");
            return;
        }
        EnsureExists(ResourceType.Gold);
        EnsureExists(ResourceType.Wheat);
        EnsureExists(ResourceType.Milk);
        IsStartedBattle = true;
        RandomUtils.SetSeed(RngSeed);
        scheduler.AddTask(Scheduler.FIXED_FPS, OnTimerDecrement);
        if (!scheduler.IsInfinity)
            scheduler.AddTask(0, () => EndBattleLate(BattleResult.BattleEndCauseType.TIME_UP), scheduler.TimeLimit - scheduler.GameTime);
        BattleEndObservers += StopTimer;
        field.StartBattle();
    }

    public void EndBattle(BattleResult.BattleEndCauseType cause)
    {
        if (!IsStartedBattle)
            throw new InvalidOperationException("this.IsStartedBattle == false!!!!");
        if (!IsBattleOver)
        {
            BattleResult.ProcessBattleEnd(cause, scheduler.GameTime, battleMode, multiSearchedTime);
            if (cause != BattleResult.BattleEndCauseType.NOT_OVER)
                ProcessEnd(cause);
        }
        BattleEndObservers = null;
        PriorityBattleEndObservers = null;
    }

    /// <summary>Ends the battle when all tasks of the frame have run. The first cause wins.</summary>
    public void EndBattleLate(BattleResult.BattleEndCauseType cause) => scheduler.ExecuteLate(() => EndBattle(cause));

    /// <summary>Updates the displayed amounts of loot. Also called while the battle is paused.</summary>
    public void LogicUpdate()
    {
        foreach (var resource in stolenResources.Values)
            resource.LogicUpdate();
    }

    public void ExecuteProcessBattleEndObservers(BattleResult.BattleEndCauseType type)
    {
        ProcessBattleEndObservers?.Invoke(type);
        ProcessBattleEndObservers = null;
    }

    public void AddStolenResources(MapElement source, ResourceType type, int amount)
    {
        var target = StolenStorageResources;
        if (source is ResourceProduceBuilding producer && !StolenProducerResources.TryGetValue(producer, out target))
            StolenProducerResources[producer] = target = [];
        target[type] = target.GetValueOrDefault(type) + amount;
        GetStolenResourceByType(type).Add(amount, ResourceChangeReason.UNKNOWN);
    }

    public BaseResource GetStolenResourceByType(ResourceType type)
    {
        EnsureExists(type);
        return stolenResources[type];
    }

    public int GetResourceAmountByType(ResourceType type) =>
        type == ResourceType.Trophy ? BattleResult.GetTrophy() : GetStolenResourceByType(type).Amount;

    public Dictionary<ResourceType, int> GetSimpleStolenResourceDict() =>
        stolenResources.ToDictionary(resource => resource.Key, resource => resource.Value.Amount);

    /// <summary>Returns the amount that the attacker had before he got the loot.</summary>
    public int GetResourceAmountBeforeBattle(ResourceType type) =>
        resourcesBeforeBattle.TryGetValue(type, out var amount)
            ? amount
            : throw new VokCommonException("キャッシュしていない ResourceType " + type);

    private void OnTimerDecrement()
    {
        TimeChangeObservers?.Invoke();
        // Not immediately: hits and loot of this frame still count and must be in the report.
        if (FramesLeft < 1)
            EndBattleLate(BattleResult.BattleEndCauseType.TIME_UP);
    }

    private void StopTimer(BattleResult.BattleEndCauseType cause) => scheduler.RemoveTask(OnTimerDecrement);

    private void ProcessEnd(BattleResult.BattleEndCauseType cause)
    {
        BattleResult.CalculateTrophy(BattleConfig.Instance.Config.TrophyDownLimitToOneTime);
        EnsureExists(ResourceType.Trophy);
        stolenResources[ResourceType.Trophy].SetAmount(BattleResult.GetTrophy());
        StartUsedAbilityCooldowns(field.BattlePlayer!);
        PriorityBattleEndObservers?.Invoke(cause);
        ProcessStolenResourcesForClient();
        BattleEndObservers?.Invoke(cause);
    }

    private void StartUsedAbilityCooldowns(BattlePlayer battlePlayer)
    {
        var general = battlePlayer.Team.GetGeneral(attackerPlayer);
        foreach (var id in battlePlayer.UsedGeneralAbilityIds)
            general.GetUnlockedAbility(id).SetUsed(TimeService.CommandTime);
    }

    private void ProcessStolenResourcesForClient()
    {
        if (battleMode == BattleMode.Multi)
            QuestConditionUtils.UpdateStolenResourceCondition(attackerPlayer, stolenResources);
        foreach (var type in (ReadOnlySpan<ResourceType>)[ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Trophy])
            resourcesBeforeBattle[type] = attackerPlayer.Resources.GetResourceAmountByType(type);
        GotCardTypeIdListBeforeBattle = [.. attackerPlayer.GotCardTypeIdList];
    }

    private void EnsureExists(ResourceType type)
    {
        if (stolenResources.ContainsKey(type))
            return;
        var resource = new BaseResource(type);
        if (field.MaxPotentialResourcesLooted.TryGetValue(type, out var max))
            resource.Initialize(max, 0);
        stolenResources.Add(type, resource);
    }
}
