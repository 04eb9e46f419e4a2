namespace Tovari;

/// <summary>A mine, field or farm. Produces a resource and stores it until the player collects it. Doesn't produce during an upgrade.</summary>
public class ResourceProduceBuilding : ResourceBuilding
{
    private const int GOLD_BOOST_REQUIRED_LEVEL = 5;

    /// <summary>Footprint if the resource is unknown: a single cell of floor.</summary>
    private static readonly bool[,] unknownRooms = { { true } };

    private FixedPoint secondsPerResource;
    private ResourceProduceBuildingMaster? produceMaster;

    /// <summary>Prices of a boost that were valid at the last query.</summary>
    private BoostResourceCostMaster? boostCostCache;

    public ResourceProduceBuilding()
    {
    }

    /// <summary>The given values are used until the master record is loaded.</summary>
    public ResourceProduceBuilding(int level, ResourceType resType, int resourcePerHour, int storeLimit) : base(level, (int)resType)
    {
        secondsPerResource = ResourceProduceBuildingMaster.GetSecondsPerResource(resourcePerHour);
        StoredResources.Add(CreateStock(resType, storeLimit));
    }

    /// <summary>Raised with each amount that the player collects.</summary>
    public event Action<int>? CollectObservers;

    public event Action? BoostStartObservers;

    public ResourceType ResType => produceMaster!.ResourceType;

    public int ResourcePerHour => produceMaster!.ResourcePerHour;

    public int StoreLimit => produceMaster!.MaxCapacity;

    public BaseResource StoredResource => StoredResources[0];

    public override MapType MapType => MapType.ResourceProduction;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ResourceProduceBuildingMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            info.resourcePerHour = ResourcePerHour;
            return info;
        }
    }

    public bool IsBoosted => StoredResource is TimedResource stock && stock.IsBoosted();

    public bool IsBoostable => !IsBoosted && IsCompleted() && Level + 1 >= GetBoostRequiredLevel();

    private bool ShouldProduce => GetBuildingState() is not (BuildingState.NotYetPurchased or BuildingState.Upgrading);

    public override int GetSubId() => (int)ResType;

    public override string GetPrefabBaseName() => ResourceKind.Find(ResType)?.Producer?.ToString() ?? "Unknown";

    public override bool[,] GetRoomsInternal() => ResType switch
    {
        ResourceType.Gold => Rooms.COMMON_6_6,
        ResourceType.Wheat or ResourceType.Milk => Rooms.COMMON_10_10,
        _ => unknownRooms,
    };

    public override long GetLootableFractionByType() => ResType == ResourceType.Gold ? 5000 : 1000;

    public override ResourceType GetDisplayResourceType() => ResType;

    public override int GetProcessLimitOrder() => 2;

    /// <summary>Returns whether the wallet has any room.</summary>
    public bool CanCollect() => !GetWalletResource().IsMax();

    /// <summary>Returns the part of the stock that the wallet has no room for. An upgrade discards it.</summary>
    public int GetUncollectableAmount() => GetWalletResource().GetExcess(StoredResource.Amount);

    /// <summary>Moves the stock into the wallet, as far as there is room, and returns the moved amount.</summary>
    public int RetrieveResource()
    {
        var amount = StoredResource.Amount;
        if (amount < 1 || !CanCollect())
            return 0;
        var excess = AddResource(amount);
        StoredResource.Subtract(amount - excess, ResourceChangeReason.UNKNOWN);
        CollectObservers?.Invoke(amount - excess);
        return amount - excess;
    }

    /// <summary>Adds the amount to the wallet and returns the part that the wallet had no room for.</summary>
    public int AddResource(int retrieveResourceAmount) => GetWalletResource()
        .Add(retrieveResourceAmount, ResourceChangeReason.COLLECT_FROM_BUILDING, "::資源施設から回収").OverAmount;

    /// <summary>Returns the minimum level for a boost, counted from 1 as players see it.</summary>
    public int GetBoostRequiredLevel() => ResType == ResourceType.Gold ? GOLD_BOOST_REQUIRED_LEVEL : 1;

    /// <summary>Returns the factor by which a boost speeds up the production.</summary>
    public int GetBoostAmount() => ResType switch
    {
        ResourceType.Gold or ResourceType.Milk => 2,
        ResourceType.Wheat => 4,
        _ => 1,
    };

    public TimeSpan GetBoostDurationTime() => ResType switch
    {
        ResourceType.Gold or ResourceType.Milk => TimeSpan.FromHours(24),
        ResourceType.Wheat => TimeSpan.FromHours(1),
        _ => TimeSpan.Zero,
    };

    public TimeSpan GetBoostRemainingTime() => StoredResource is TimedResource stock ? stock.GetBoostRemainingTime() : TimeSpan.Zero;

    public int GetBoostRequiredGems(DateTime time)
    {
        if (boostCostCache?.IsValidAt(time) != true)
            boostCostCache = BoostResourceCostMaster.Find(ResType, time);
        return boostCostCache.GetRequiredGems(Level);
    }

    /// <summary>Speeds up the production for some time. The caller has to subtract the price.</summary>
    public void Boost()
    {
        if (!IsBoostable || field == null || StoredResource is not TimedResource stock)
            return;
        stock.TemporaryBoost(GetBoostAmount(), GetBoostDurationTime());
        BoostStartObservers?.Invoke();
    }

    /// <summary>Sets the stock, and adapts it to the building's level. Creates a new stock for null.</summary>
    public void InitializeStoredResource(BaseResource? newRes)
    {
        // Other players' bases stay as they were recorded.
        if (newRes != null && field is { IsReadOnly: true })
            return;
        if (StoredResources.Count > 0 && StoredResource != newRes)
            ClearResourceObservers();
        (newRes as TimedResource)?.UpdateTimer(secondsPerResource);
        SetTimedResource(newRes ?? CreateStock(ResType, StoreLimit));
        InitializeStoredBaseResource(ResType, StoreLimit);
        RegisterResourceObservers();
    }

    /// <summary>Empties the building and stops its production.</summary>
    public void StopProduce() => ReplaceStock(new BaseResource(StoredResource.Type));

    /// <summary>
    /// Restarts the production, with an empty stock, if the building should produce but doesn't. Returns whether that was necessary.
    /// </summary>
    public bool FixBrokenData()
    {
        if (!ShouldProduce || StoredResource is TimedResource)
            return false;
        ReplaceStock(new TimedResource(secondsPerResource, StoredResource.Type));
        return true;
    }

    public override void ResetFutureStartTimes(DateTime now)
    {
        base.ResetFutureStartTimes(now);
        (StoredResource as TimedResource)?.Timer?.ResetFutureStartTimes(now);
    }

    public override void InitializeCommonContext()
    {
        RegisterResourceObservers();
        DestroyObservers -= DestroyEvent;
        DestroyObservers += DestroyEvent;
        base.InitializeCommonContext();
    }

    public override void InitializeForUpgradePage()
    {
        base.InitializeForUpgradePage();
        InitializeStoredResource(null);
        // The destruction of a building removes its handlers, but this element is only displayed and never destroyed.
        ClearResourceObservers();
    }

    /// <summary>Discards the stock that the player hasn't collected.</summary>
    public override void StartUpgrade()
    {
        base.StartUpgrade();
        StoredResource.Clear();
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        ReadStoredResource(data.GetSpecialization(new ResourceProduceBuildingData())?.StoredResource);
        RefreshMaster();
    }

    public override string ToString() => base.ToString() + produceMaster?.ResourceType;

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ResourceProduceBuildingData;
        offset = ResourceProduceBuildingData.CreateResourceProduceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void OnCreation()
    {
        base.OnCreation();
        InitializeStoredResource(null);
    }

    /// <summary>Counts the production from the end of the construction or upgrade, even if this method is called later.</summary>
    protected override void InitializeFromCompleteUpgrade(MapElement father)
    {
        base.InitializeFromCompleteUpgrade(father);
        if (StoredResource is not TimedResource stock)
            throw new InvalidOperationException("Failed InitializeFromCompleteUpgrade: StoredResource is not TimedResource! at " + this);
        stock.Timer!.SetLastAddedDate(father.BuildCompleteTime);
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref produceMaster);
        secondsPerResource = ResourceProduceBuildingMaster.GetSecondsPerResource(ResourcePerHour);
        InitializeStoredResource(StoredResources.FirstOrDefault());
    }

    private BaseResource GetWalletResource() => Field.User!.Resources.GetResourceByType(ResType)!;

    private BaseResource CreateStock(ResourceType type, int limit)
    {
        var stock = ShouldProduce ? new TimedResource(secondsPerResource, type) : new BaseResource(type);
        stock.Initialize(limit, 0);
        return stock;
    }

    /// <summary>Makes the stock the building's only resource.</summary>
    private void SetTimedResource(BaseResource stock)
    {
        if (!StoredResources.Contains(stock))
            StoredResources = [stock];
    }

    /// <summary>Replaces the stock by an empty one with the same capacity.</summary>
    private void ReplaceStock(BaseResource stock)
    {
        stock.Initialize(StoredResource.MaxAmount, 0);
        ClearResourceObservers();
        SetTimedResource(stock);
        RegisterResourceObservers();
    }

    /// <summary>
    /// Forwards changes of the stock to the building's event, and registers the stock with the wallet, which updates the displayed amount.
    /// </summary>
    private void RegisterResourceObservers()
    {
        if (field?.User?.Resources is not { } wallet)
            return;
        Observe(StoredResource);
        wallet.AddResourceProducer(StoredResource);
    }

    private void ClearResourceObservers()
    {
        StoredResource.ClearObservers();
        field?.User?.Resources.RemoveResourceProducer(StoredResource);
    }

    private void DestroyEvent()
    {
        DestroyObservers -= DestroyEvent;
        StoredResource.RemoveValueChangeObserver(ExecuteUpdateResource);
        field?.User?.Resources.RemoveResourceProducer(StoredResource);
    }
}
