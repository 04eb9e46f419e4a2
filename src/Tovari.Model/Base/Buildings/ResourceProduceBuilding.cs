namespace Tovari;

/// <summary>A mine, a field or a farm: its stock grows until the player collects it. During an upgrade it rests.</summary>
public class ResourceProduceBuilding : ResourceBuilding
{
    private const int GOLD_BOOST_LEVEL = 5;

    private static readonly bool[,] unknownRooms = { { true } };

    private FixedPoint secondsPerResource;
    private ResourceProduceBuildingMaster? produceMaster;

    /// <summary>The prices that held when somebody last asked.</summary>
    private BoostResourceCostMaster? boostCostCache;

    public ResourceProduceBuilding()
    {
    }

    /// <summary>Produces by these figures until it has its master record.</summary>
    public ResourceProduceBuilding(int level, ResourceType resType, int resourcePerHour, int storeLimit) : base(level, (int)resType)
    {
        secondsPerResource = ResourceProduceBuildingMaster.GetSecondsPerUnit(resourcePerHour);
        StoredResources.Add(CreateStock(resType, storeLimit));
    }

    /// <summary>Each amount that the player collects.</summary>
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

    private bool IsProducing => GetBuildingState() is not (BuildingState.NotYetPurchased or BuildingState.Upgrading);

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

    /// <summary>Whether the wallet has any room.</summary>
    public bool CanCollect() => !GetWalletResource().IsMax();

    /// <summary>The part of the stock that the wallet has no room for. An upgrade throws it away.</summary>
    public int GetExcess() => GetWalletResource().GetExcess(StoredResource.Amount);

    /// <summary>Moves the stock into the wallet, as far as there is room, and returns how much that was.</summary>
    public int RetrieveResource()
    {
        var amount = StoredResource.Amount;
        if (amount < 1 || !CanCollect())
            return 0;
        var over = AddResource(amount);
        StoredResource.Subtract(amount - over, ResourceChangeReason.UNKNOWN, "", "");
        CollectObservers?.Invoke(amount - over);
        return amount - over;
    }

    /// <summary>Fills the wallet, and returns what found no room there.</summary>
    public int AddResource(int retrieveResourceAmount) => GetWalletResource()
        .Add(retrieveResourceAmount, ResourceChangeReason.COLLECT_FROM_BUILDING, "::資源施設から回収", true, -1, "").OverAmount;

    /// <summary>As players count levels.</summary>
    public int GetBoostRequiredLevel() => ResType == ResourceType.Gold ? GOLD_BOOST_LEVEL : 1;

    /// <summary>How many times as fast.</summary>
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
        if (boostCostCache?.IsIn(time) != true)
            boostCostCache = BoostResourceCostMaster.Find(ResType, time);
        return boostCostCache.GetRequiredGems(Level);
    }

    /// <summary>Paying for it is the caller's.</summary>
    public void Boost()
    {
        if (!IsBoostable || field == null || StoredResource is not TimedResource stock)
            return;
        stock.TemporaryBoost(GetBoostAmount(), GetBoostDurationTime());
        BoostStartObservers?.Invoke();
    }

    /// <summary>Gives the building the stock at the pace and with the room of its level; a new one if there is none.</summary>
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

    /// <summary>Empties the building, and nothing grows in it any more.</summary>
    public void StopProduce() => ReplaceStock(new BaseResource(StoredResource.Type));

    /// <summary>Sets a stock going that should grow and doesn't. It begins empty.</summary>
    public bool FixBrokenData()
    {
        if (!IsProducing || StoredResource is TimedResource)
            return false;
        ReplaceStock(new TimedResource(secondsPerResource, StoredResource.Type));
        return true;
    }

    public override void ForgetFuture(DateTime now)
    {
        base.ForgetFuture(now);
        (StoredResource as TimedResource)?.Timer?.ForgetFuture(now);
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
        // It is only looked at, and nobody will destroy it.
        ClearResourceObservers();
    }

    /// <summary>What the player hasn't collected before is lost.</summary>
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

    /// <summary>Production goes on from when the work was done, however late that is noticed.</summary>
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
        secondsPerResource = ResourceProduceBuildingMaster.GetSecondsPerUnit(ResourcePerHour);
        InitializeStoredResource(StoredResources.FirstOrDefault());
    }

    private BaseResource GetWalletResource() => Field.User!.Resources.GetResourceByType(ResType)!;

    private BaseResource CreateStock(ResourceType type, int limit)
    {
        var stock = IsProducing ? new TimedResource(secondsPerResource, type) : new BaseResource(type);
        stock.Initialize(limit, 0);
        return stock;
    }

    /// <summary>The stock is all that the building holds.</summary>
    private void SetTimedResource(BaseResource stock)
    {
        if (!StoredResources.Contains(stock))
            StoredResources = [stock];
    }

    private void ReplaceStock(BaseResource stock)
    {
        stock.Initialize(StoredResource.MaxAmount, 0);
        ClearResourceObservers();
        SetTimedResource(stock);
        RegisterResourceObservers();
    }

    /// <summary>The wallet lets the stock grow, and the building tells of it.</summary>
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
