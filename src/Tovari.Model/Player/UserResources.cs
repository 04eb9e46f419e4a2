namespace Tovari;

/// <summary>
/// The resources of one player. The storages of his base show shares of his gold, wheat and milk, which attackers can loot.
/// </summary>
public class UserResources : IFlatSerializable<UserResourcesData>, IBaseFlatSerializable
{
    public static readonly ResourceType[] STORAGE_RESOURCE_TYPES = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    private const int MAX_AMOUNT = 99999999;
    private const int INITIAL_GOLD = 1000;
    private const int INITIAL_WHEAT = 2500;
    private const int INITIAL_MILK = 100;
    private const int INITIAL_BUILDERS = 5;

    /// <summary>The initial amount of resources that are missing in old records.</summary>
    private const int AMOUNT_FOR_OLD_RECORDS = 100000;

    // In the order in which they are serialized.
    private Dictionary<ResourceType, BaseResource> resourceDictionary = [];

    // The resources in the player's buildings: those in producers, and those in storages.
    private HashSet<BaseResource> produceSet = [];
    private Dictionary<ResourceType, List<BaseResource>> storeSetDictionary = [];

    /// <summary>Creates the resources of a new player.</summary>
    public UserResources(long userId)
    {
        UserId = userId;
        Create(ResourceType.Gold, MAX_AMOUNT, INITIAL_GOLD);
        Create(ResourceType.Wheat, MAX_AMOUNT, INITIAL_WHEAT);
        AddResourceToDictionary(new PrioritizedResources());
        Gems!.Initialize(MAX_AMOUNT, 0);
        Create(ResourceType.Builders, INITIAL_BUILDERS, INITIAL_BUILDERS);
        Create(ResourceType.Trophy, MAX_AMOUNT, 0);
        Create(ResourceType.Milk, MAX_AMOUNT, INITIAL_MILK);
        Create(ResourceType.GeneralResource, MAX_AMOUNT, 0);
        Create(ResourceType.TournamentPrizeResource, MAX_AMOUNT, 0);
        InitializeObservers();
    }

    public UserResources(UserResourcesData data, long userId)
    {
        UserId = userId;
        Deserialize(data);
    }

    public long UserId { get; }

    public BaseResource Gold => resourceDictionary[ResourceType.Gold];

    public BaseResource Wheat => resourceDictionary[ResourceType.Wheat];

    /// <summary>Null if the record only contains the total number of gems.</summary>
    public PrioritizedResources? Gems => resourceDictionary[ResourceType.Gems] as PrioritizedResources;

    /// <summary>The builders that aren't working.</summary>
    public BaseResource Builders => resourceDictionary[ResourceType.Builders];

    public BaseResource Trophy => resourceDictionary[ResourceType.Trophy];

    public BaseResource Milk => resourceDictionary[ResourceType.Milk];

    public BaseResource GeneralResource => resourceDictionary[ResourceType.GeneralResource];

    public BaseResource TournamentPrizeResource => resourceDictionary[ResourceType.TournamentPrizeResource];

    public BaseResource? GetResourceByType(ResourceType type) => resourceDictionary.GetValueOrDefault(type);

    public int GetResourceAmountByType(ResourceType type) => GetResourceByType(type)?.Amount ?? 0;

    public IReadOnlyCollection<BaseResource> GetBaseResources() => resourceDictionary.Values;

    public Dictionary<ResourceType, int> GetSimpleDictionary() =>
        resourceDictionary.ToDictionary(static entry => entry.Key, static entry => entry.Value.Amount);

    /// <summary>Adds a resource. It replaces one of the same type.</summary>
    public void AddResourceToDictionary(BaseResource res)
    {
        if (resourceDictionary.Remove(res.Type))
            LogService.LogWarning($"Tried to add resource of type {res.Type} to dictionary, which already exists!");
        resourceDictionary.Add(res.Type, res);
        res.Label = "プレイヤー";
    }

    /// <summary>Registers the stock of a producer, so that <see cref="LogicUpdate"/> updates its displayed amount.</summary>
    public void AddResourceProducer(BaseResource res)
    {
        if (produceSet.Add(res))
            res.Label = "ProduceBuilding";
    }

    /// <summary>Returns false if the resource wasn't registered.</summary>
    public bool RemoveResourceProducer(BaseResource res) => produceSet.Remove(res);

    /// <summary>Registers the resource of a storage, which then shows a part of the player's amount.</summary>
    /// <param name="silent">Whether to keep the current distribution for now.</param>
    public void AddResourceStore(BaseResource res, bool silent)
    {
        if (!storeSetDictionary.TryGetValue(res.Type, out var stores))
            storeSetDictionary[res.Type] = stores = [];
        if (!stores.Contains(res))
            stores.Add(res);
        res.Label = "StoreBuilding";
        if (!silent)
            DivideResource(res.Type);
    }

    /// <param name="isOnBattle">Whether the storage was destroyed in a battle. Its content isn't distributed over the others then.</param>
    public void RemoveResourceStore(BaseResource res, bool isOnBattle)
    {
        if (storeSetDictionary.GetValueOrDefault(res.Type)?.Remove(res) == true && !isOnBattle)
            DivideResource(res.Type);
    }

    public void ClearStoreSetDictionary() => storeSetDictionary.Clear();

    /// <summary>
    /// Distributes the player's amount evenly over the storages, beginning with the smallest. If all are full, the rest isn't shown.
    /// </summary>
    public void DivideResource(ResourceType type)
    {
        if (!storeSetDictionary.TryGetValue(type, out var stores))
            return;
        stores.ForEach(static store => store.Clear());
        DivideResourceInternal(GetResourceAmountByType(type), [.. stores.OrderBy(static store => store.MaxAmount)], false);
    }

    /// <summary>
    /// Distributes one of a defender's resources over his buildings, the primary ones first. For the rest, the maxima of full buildings are raised.
    /// </summary>
    public void DivideResourcesForSingleStage(ResourceType type, BaseResource[] primary, BaseResource[] secondary)
    {
        foreach (var resource in primary.Concat(secondary))
            resource.Clear();
        var remaining = DivideResourceInternal(GetResourceAmountByType(type), primary, false);
        remaining = DivideResourceInternal(remaining, secondary, false);
        remaining = DivideResourceInternal(remaining, primary, true);
        DivideResourceInternal(remaining, secondary, true);
    }

    /// <summary>Moves displayed amounts one step towards the real ones: the player's, and those in buildings that produce resources.</summary>
    public void LogicUpdate()
    {
        foreach (var resource in resourceDictionary.Values)
            resource.LogicUpdate();
        foreach (var resource in produceSet)
            resource.LogicUpdate();
    }

    /// <summary>Copies the amounts and maxima of the given resources, such as those from the server.</summary>
    public void SynchronizeTo(UserResources newReses)
    {
        foreach (var (type, resource) in newReses.resourceDictionary)
        {
            resourceDictionary[type].SetMaxAmount(resource.MaxAmount);
            resourceDictionary[type].SyncResource(resource);
        }
    }

    /// <summary>Sets the given amounts. Raises maxima that are too low for them.</summary>
    public void SynchronizeTo(Dictionary<ResourceType, int> newDict)
    {
        foreach (var (type, amount) in newDict)
        {
            var resource = resourceDictionary[type];
            if (resource.MaxAmount < amount)
                resource.SetMaxAmount(amount);
            resource.UpdateAmount(amount, ResourceChangeReason.UNKNOWN);
        }
    }

    /// <summary>Returns a copy without registered buildings, because its changes must not affect the storages of this base.</summary>
    public UserResources Clone()
    {
        var clone = (UserResources)MemberwiseClone();
        clone.resourceDictionary = resourceDictionary.ToDictionary(static entry => entry.Key, static entry => entry.Value.Clone());
        (clone.produceSet, clone.storeSetDictionary) = ([], []);
        clone.InitializeObservers();
        return clone;
    }

    public Offset<UserResourcesData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var resources = FlatArray.Serialize(fbb, resourceDictionary.Values.ToArray());
        var wallet = UserResourcesData.CreateUserResourcesData(fbb, UserResourcesData.CreateResourcesVector(fbb, resources));
        if (finalize)
            UserResourcesData.FinishUserResourcesDataBuffer(fbb, wallet);
        return wallet;
    }

    public void Deserialize(UserResourcesData data)
    {
        (resourceDictionary, produceSet, storeSetDictionary) = ([], [], []);
        for (var i = 0; i < data.ResourcesLength; i++)
        {
            var resource = BaseResource.CreateFromData(data.GetResources(i) ?? throw RecordVerifier.CreateError("the wallet", "has an empty entry"));
            if (resourceDictionary.ContainsKey(resource.Type))
                throw RecordVerifier.CreateError("the wallet", $"has two entries for {resource.Type}");
            AddResourceToDictionary(resource);
        }
        foreach (var type in (ResourceType[])[ResourceType.GeneralResource, ResourceType.TournamentPrizeResource])
        {
            if (!resourceDictionary.ContainsKey(type))
                Create(type, MAX_AMOUNT, AMOUNT_FOR_OLD_RECORDS);
        }
        InitializeObservers();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"UserResources[{string.Concat(resourceDictionary.Values.Select(static resource => resource + ","))}]";

    /// <summary>Distributes an amount over the resources, about evenly if there is room. Returns the rest.</summary>
    /// <param name="resources">Should be in ascending order of their maxima. Otherwise, some room can stay unused.</param>
    /// <param name="isAddMax">Whether to raise the maximum of resources that are full.</param>
    private static int DivideResourceInternal(int amount, ReadOnlySpan<BaseResource> resources, bool isAddMax)
    {
        while (amount > 0 && resources.Length > 0)
        {
            var share = Math.Max(1, amount / resources.Length);
            var remaining = amount;
            var fullCount = 0;
            foreach (var resource in resources)
            {
                if (remaining < share)
                    break;
                remaining -= share;
                var excess = Add(resource, share);
                if (excess == 0)
                    continue;
                fullCount++;
                if (isAddMax)
                {
                    resource.SetMaxAmount(resource.MaxAmount + excess);
                    excess = Add(resource, excess);
                }
                remaining += excess;
            }
            if (remaining == amount)
                break;
            resources = resources[fullCount..];
            amount = remaining;
        }
        return amount;
    }

    private static int Add(BaseResource resource, int amount) =>
        resource.Add(amount, ResourceChangeReason.UNKNOWN).OverAmount;

    private void InitializeObservers()
    {
        foreach (var type in STORAGE_RESOURCE_TYPES)
            GetResourceByType(type)?.AddValueChangeObserver(resource => DivideResource(resource.Type));
    }

    private void Create(ResourceType type, int maxAmount, int amount)
    {
        var resource = new BaseResource(type);
        resource.Initialize(maxAmount, amount);
        AddResourceToDictionary(resource);
    }
}

/// <summary>The player's resources as stored by the server.</summary>
[WireType]
public class LatestUserResources(UserResources userResources)
{
    public UserResources UserResources { get; set; } = userResources;
}
