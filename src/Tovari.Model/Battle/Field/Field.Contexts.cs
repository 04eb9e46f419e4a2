namespace Tovari;

/// <summary>Prepares the field for battles and for the home base. The steps before a battle and their order influence its result.</summary>
public partial class Field
{
    // Frames between two updates from the queue of recalculations.
    private const int RECALCULATION_SPAN = 4;

    private Dictionary<Unit, SubAlgorithm>? subAlgorithmDict;
    private Dictionary<MapElement, int>? specialScoreElements;

    public int? EventId { get; set; }
    public ScoreEventCourseRank? ScoreEventCourseRank { get; set; }
    public int? ScoreEventStageNumber { get; set; }

    /// <summary>Connects the field with its owner and restores the elements that a battle has destroyed.</summary>
    public void InitializeCommonContext(Player user, bool isBattle, MapElementMasterType mapElemMasterType)
    {
        ClearObserversForCommonContext();
        IsAssaulted = false;
        User = user;
        BattlePlayer = null;
        Scheduler = null;
        hqPosition = -1;
        // Otherwise the property HQ would still return the headquarters of the last battle.
        hq = null;
        MapElementMasterType = mapElemMasterType;
        RestartWithMapElementList(mapElements, true);

        mapElements.ForEach(element => element.InitializeCommonContext());
        if (!isBattle)
            mapElements.ForEach(element => element.InitializePeacefulContext());
        UpdateBuilderLimit();
        user.OnChangeCastleLevel();
        SyncUserResources();
        subAlgorithmDict = null;
    }

    /// <summary>Creates new lists for the units that walk around in the base.</summary>
    public void PrepareBuildMode(Scheduler scheduler)
    {
        Scheduler = scheduler;
        if (Units != null)
        {
            Units[BattleSide.Attacker].ForceDestroyAll();
            Units[BattleSide.Defence].ForceDestroyAll();
        }
        CreateUnitLists();
    }

    public void InitializeBattleContext(BattlePlayer battlePlayer)
    {
        subAlgorithmDict = null;
        BattlePlayer = battlePlayer;
        Scheduler = battlePlayer.Scheduler;
        calledHQPlacedObservers = false;

        RemovedElemQueue = [];
        recalculableQueue = new();
        reachableMap?.Destroy();
        reachableMap = new ReachableMap(this);
        fieldFootPrintsList = [];
        mapElementGridPathFinders = [];
        var defences = AddGridPathFinder(GridPathFinderStatus.Create(1, 0, typeof(DefenceBuilding), false),
            () => CreateGridPathFinder(1, 0, typeof(DefenceBuilding), false, null));
        AddGridPathFinder(GridPathFinderStatus.Create(1, 0, typeof(Building), false),
            () => CreateGridPathFinder(1, 0, typeof(Building), false, defences as RangeGridPathFinder));
        if (hq != null)
            throw new InvalidOperationException("HQが残っているため消去します");
        CreateUnitLists();

        // Elements that are added during the loop are prepared by the code that adds them.
        var count = mapElements.Count;
        for (var i = 0; i < count; i++)
        {
            var element = mapElements[i];
            if (element.CheckCompletion() || BattleMode == BattleMode.Tournament && element.IsUpgrading())
            {
                element.InitializeBattleContext();
                element.SetBuildingStateNormal();
            }
            else
                element.InitializeMinimalBattleContext();
        }
        Scheduler.AddTask(RECALCULATION_SPAN, ProcessRecalculableQueue);
        InitializeGridPathFinder();
        InitializeWallGroups();
    }

    /// <summary>Selects the bonus buildings for a stage of a score event. Uses the battle's random generator.</summary>
    public void InitializeScoreEventContext(int eventId, int stageSubId)
    {
        if (Master<ScoreEventStoryChapter>.GetOrDefault(eventId) is not { } chapter)
            return;
        EventId = eventId;
        specialScoreElements = [];
        var rank = chapter.GetCourseRankByStageSubId(stageSubId);
        ScoreEventCourseRank = rank;
        ScoreEventStageNumber = chapter.GetStoryNumberByStageSubId(stageSubId);
        foreach (var (type, info) in chapter.ScoreBonusSetting.GetBonusBuildingInfos(rank))
        {
            var candidates = GetBuildingsByBuildingType(type).ToList();
            for (var left = Math.Min(info.count, candidates.Count); left > 0; left--)
            {
                var index = RandomUtils.Range(0, candidates.Count);
                specialScoreElements.Add(candidates[index], info.percaentage);
                candidates.RemoveAt(index);
            }
        }
    }

    public bool IsBonusMapElement(MapElement element) => specialScoreElements != null && specialScoreElements.ContainsKey(element);

    /// <summary>Sets the number of free builders to one per hut, minus those at work.</summary>
    public void UpdateBuilderLimit()
    {
        var builders = User!.Resources.Builders;
        builders.SetMaxAmount(GetBuildingCount((int)VKBuildingType.BuildersHut));
        builders.ForceMax();
        var busy = Math.Min(mapElements.Sum(element => element.AllocatedBuilders), builders.Amount);
        builders.Subtract(busy, ResourceChangeReason.UNKNOWN, "::フィールドの同期");
    }

    /// <summary>Sets the capacity of the owner's wallet to that of his storages.</summary>
    public void SyncUserResources()
    {
        RefreshAllResources(true);
        foreach (var type in StoredResourceTypes)
            User!.Resources.GetResourceByType(type)!.SetMaxAmount(CalculateResourceMax(type));
    }

    /// <summary>
    /// Completes the constructions and upgrades with <see cref="MapElement.IsEndUpgrade"/>, but not the clearing of obstacles: see
    /// <see cref="GetCompletedObstacles"/>.
    /// </summary>
    public void CheckUpgradeBuildings(Player player)
    {
        foreach (var element in mapElements.ToArray())
        {
            if (element.IsEndUpgrade && element.MapType != MapType.Obstacle)
                element.CompleteUpgrade(player);
        }
    }

    /// <summary>Registers the sub-algorithm of a unit, which must not have one yet.</summary>
    public void RegisterSubAlgorithm(Unit unit, SubAlgorithm subAlgorithm) => (subAlgorithmDict ??= []).Add(unit, subAlgorithm);

    public void UnregisterSubAlgorithm(Unit unit) => subAlgorithmDict?.Remove(unit);

    public SubAlgorithm? TryGetSubAlgorithm(Unit unit) => subAlgorithmDict?.GetValueOrDefault(unit);

    public void ClearSubAlgorithms() => subAlgorithmDict = null;

    private void CreateUnitLists()
    {
        Units = [];
        Units[BattleSide.Attacker] = new Units(this, BattleSide.Attacker);
        Units[BattleSide.Defence] = new Units(this, BattleSide.Defence);
    }
}
