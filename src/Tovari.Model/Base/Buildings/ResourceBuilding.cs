using Newtonsoft.Json;

namespace Tovari;

/// <summary>A building that stores one resource, which attackers can loot unless it is mana.</summary>
public abstract class ResourceBuilding : Building
{
    private const int FRACTION_DENOMINATOR = 10000;

    /// <summary>Stored amount at the start of the battle.</summary>
    [JsonProperty("sm")]
    private int stolenMaxResources;

    protected ResourceBuilding()
    {
    }

    protected ResourceBuilding(int level, int subId = 0) : base(level, subId)
    {
    }

    /// <summary>Raised when the stored amount or the capacity has changed.</summary>
    private event Action<BaseResource>? UpdateResourceObservers;

    /// <summary>Raised when damage reduces the stock. Arguments: the resource and the lost amount.</summary>
    public ActionWrapper<ResourceType, int> StolenResourceEffectObservers = new();

    /// <summary>Contains exactly one entry as soon as the building has its master data.</summary>
    public List<BaseResource> StoredResources { get; set; } = [];

    public int StolenMaximumResources => stolenMaxResources;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.ResourceBuilding;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            var resource = GetDisplayResource();
            (info.resourceTypes, info.resourceAmount, info.maxResourceAmount) = (resource.Type, resource.Amount, resource.MaxAmount);
            return info;
        }
    }

    /// <summary>Returns the share of the stored amount that another player can loot at most in a free battle, in 1/10000.</summary>
    public abstract long GetLootableFractionByType();

    public abstract ResourceType GetDisplayResourceType();

    /// <summary>Returns a sort order in which storages precede producers.</summary>
    public abstract int GetProcessLimitOrder();

    public BaseResource GetDisplayResource() => StoredResources.Find(resource => resource.Type == GetDisplayResourceType())
        ?? throw new InvalidOperationException("this.StoredResources 内に this.GetDisplayResourceType() と一致する BaseResource がない");

    public void AddUpdateResourceObservers(Action<BaseResource> handler) => UpdateResourceObservers += handler;

    public void RemoveUpdateResourceObservers(Action<BaseResource> handler) => UpdateResourceObservers -= handler;

    public void ExecuteUpdateResource(BaseResource resource) => UpdateResourceObservers?.Invoke(resource);

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override uint CalculateFavoriteMask() => base.CalculateFavoriteMask() | 1u << (int)CardFavorite.Treasure;

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        FreezeResources();
        DamagedObservers -= StealResource;
        DamagedObservers += StealResource;
        CalculateStolenAmountInternal();
        if (StoredResources.Count > 1)
            LogService.LogError("Resource counts over 1 not supported!");
    }

    public override void ClearBattleDelegates()
    {
        base.ClearBattleDelegates();
        StolenResourceEffectObservers = new();
    }

    public override MapElement Clone()
    {
        var clone = (ResourceBuilding)base.Clone();
        clone.StoredResources = StoredResources.ConvertAll(static resource => resource.Clone());
        return clone;
    }

    /// <summary>Copies the stored amount from the building that this one replaces, as far as the capacity allows.</summary>
    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is ResourceBuilding old)
            SyncResources(old);
    }

    /// <summary>Sets the stored amount to that of another building, as far as the capacity allows.</summary>
    public void SyncResources(ResourceBuilding previousBuilding)
    {
        foreach (var resource in StoredResources)
        {
            foreach (var previous in previousBuilding.StoredResources.Where(other => other.Type == resource.Type))
            {
                var change = previous.Amount - resource.Amount;
                if (change > 0)
                    resource.Add(change, ResourceChangeReason.UNKNOWN);
                else if (change < 0)
                    resource.Subtract(-change, ResourceChangeReason.UNKNOWN);
            }
        }
    }

    /// <summary>Reduces the stored amount in proportion to the building's hit points.</summary>
    public void StealResource(int damage)
    {
        var resource = StoredResources[0];
        var kept = IsAlive ? (int)(((long)Hp * stolenMaxResources + MaxHp - 1) / MaxHp) : 0;
        var stolen = resource.Amount - kept;
        if (stolen < 1)
            return;
        resource.Subtract(stolen, ResourceChangeReason.UNKNOWN);
        StealResourceInternal(resource.Type, stolen);
        StolenResourceEffectObservers.Execute(resource.Type, stolen);
    }

    /// <summary>Adds the lootable amount of this building to both dictionaries.</summary>
    public void GetBaseLootableAmount(Dictionary<ResourceType, int> dict, Dictionary<ResourceBuilding, int> individualDict)
    {
        foreach (var resource in StoredResources)
        {
            var part = GetLootablePart(resource);
            dict[resource.Type] = dict.GetValueOrDefault(resource.Type) + part;
            individualDict[this] = part;
        }
    }

    /// <summary>Reduces the stored amount to the part that can be looted, which depends on the type of building.</summary>
    public void SetAmountByBuildingType() => StoredResources.ForEach(resource => resource.SetAmount(GetLootablePart(resource)));

    /// <summary>Reduces the stored amount if the attacker's castle level is higher than the defender's.</summary>
    public void SetAmountByCastleLevel(int levelDifference)
    {
        var percentage = levelDifference switch
        {
            <= 0 => 100,
            1 => 50,
            2 => 25,
            _ => 10,
        };
        StoredResources.ForEach(resource => resource.SetAmount((int)((long)resource.Amount * percentage / 100)));
    }

    /// <summary>Makes the whole stored amount available to the attacker. The parameters have no effect.</summary>
    public void CalculateStolenAmount(bool isSinglePlayer, int levelDiff) => CalculateStolenAmountInternal();

    public void CalculateStolenAmountInternal() => stolenMaxResources = StoredResources[0].Amount;

    /// <summary>Makes the whole stored amount available to the attacker, and returns <paramref name="amount"/> unchanged.</summary>
    public int SubtractOverStolenAmount(bool isSinglePlayer, ResourceType resourceType, int amount)
    {
        CalculateStolenAmountInternal();
        return amount;
    }

    public void SetStealableAmount(int amount)
    {
        StoredResources[0].Initialize(amount, amount);
        stolenMaxResources = amount;
    }

    /// <summary>Stops the production for a battle. Otherwise the loot would depend on how fast the battle is calculated.</summary>
    public void FreezeResources()
    {
        for (var i = 0; i < StoredResources.Count; i++)
        {
            if (StoredResources[i] is not TimedResource resource)
                continue;
            StoredResources[i] = CreateResource(resource.Type, resource.MaxAmount, resource.Amount);
            Observe(StoredResources[i]);
        }
    }

    /// <summary>Sets the capacity for the resource. In read-only bases, an existing capacity isn't changed.</summary>
    public void InitializeStoredBaseResource(ResourceType resourceType, int maxCapacity)
    {
        if (StoredResources.Find(resource => resource.Type == resourceType) is not { } stored)
            StoredResources.Add(CreateResource(resourceType, maxCapacity, 0));
        // If the field's resources are frozen, the current amount becomes the capacity, so that the building can't produce more.
        else if (field is not { IsReadOnly: true }
            && (field is { IsFreezeResources: true } ? stored.Amount : maxCapacity) is var cap && cap != stored.MaxAmount)
            stored.SetMaxAmount(cap);
    }

    protected virtual void StealResourceInternal(ResourceType type, int amount) =>
        Field.BattlePlayer!.BattleStatus.AddStolenResources(this, type, amount);

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        UpdateResourceObservers = null;
    }

    protected static BaseResource CreateResource(ResourceType type, int maxAmount, int amount)
    {
        var resource = new BaseResource(type);
        resource.Initialize(maxAmount, amount);
        return resource;
    }

    /// <summary>Forwards changes of the resource to the building's handlers. Can be called several times for the same resource.</summary>
    protected void Observe(BaseResource resource)
    {
        resource.RemoveValueChangeObserver(ExecuteUpdateResource);
        resource.AddValueChangeObserver(ExecuteUpdateResource);
    }

    protected static Offset<BaseResourceData> SerializeStoredResource(FlatBufferBuilder fbb, List<BaseResource> resources) =>
        resources.Count == 0 ? default : resources[0].Serialize(fbb, false);

    protected void ReadStoredResource(BaseResourceData? data)
    {
        StoredResources.Clear();
        if (data != null)
            StoredResources.Add(BaseResource.CreateFromData(data));
    }

    private int GetLootablePart(BaseResource resource) => (int)(resource.Amount * GetLootableFractionByType() / FRACTION_DENOMINATOR);
}
