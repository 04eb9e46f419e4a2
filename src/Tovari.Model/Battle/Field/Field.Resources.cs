namespace Tovari;

/// <summary>What the storages and producers of the base hold.</summary>
public partial class Field
{
    private static readonly ResourceType[] StoredTypes = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    /// <summary>The most that an attacker can take, as it was when a battle was last prepared.</summary>
    public Dictionary<ResourceType, int> MaxPotentialResourcesLooted { get; set; } = [];

    /// <summary>All that the buildings hold can be taken, whoever attacks.</summary>
    public void CalculateLootableResources(bool isSinglePlayer, Player attackPlayer) => CalculateLootableResources();

    public void CalculateLootableResources(bool isSinglePlayer, int levelDifference, bool setAmount) => CalculateLootableResources();

    public void CalculateLootableResourcesByFixedAmounts(Dictionary<ResourceType, int> fixedAmounts) => CalculateLootableResources();

    public int GetResourceStoreAmount(ResourceType type) => GetTotalStorageResources().GetValueOrDefault(type);

    public Dictionary<ResourceType, int> GetTotalStorageResources()
    {
        var totals = new Dictionary<ResourceType, int>();
        foreach (var resource in mapElements.OfType<ResourceStoreBuilding>().SelectMany(storage => storage.StoredResources))
            totals[resource.Type] = totals.GetValueOrDefault(resource.Type) + resource.Amount;
        return totals;
    }

    /// <summary>The entries of one resource in the finished buildings of a class.</summary>
    public BaseResource[] GetStoredResrouces<T>(ResourceType type) where T : ResourceBuilding =>
        [.. mapElements.OfType<T>().Where(building => building.IsCreated())
            .SelectMany(building => building.StoredResources).Where(resource => resource.Type == type)];

    /// <summary>Spreads the wallet of a stage's defender over his buildings, storages first.</summary>
    public void AllocateResourcesForSingleStage(UserResources resources)
    {
        foreach (var type in StoredTypes)
        {
            resources.DivideResourcesForSingleStage(
                type, GetStoredResrouces<ResourceStoreBuilding>(type), GetStoredResrouces<ResourceProduceBuilding>(type));
        }
    }

    /// <summary>Makes the finished storages hold what the owner's wallet has.</summary>
    /// <param name="silent">Leaves their amounts as they are for now.</param>
    public void RefreshAllResources(bool silent)
    {
        var wallet = User!.Resources;
        wallet.ClearStoreSetDictionary();
        foreach (var resource in mapElements.OfType<ResourceStoreBuilding>().Where(storage => storage.IsCreated())
                     .SelectMany(storage => storage.StoredResources))
            wallet.AddResourceStore(resource, silent);
    }

    /// <summary>How much of a resource the finished storages can hold.</summary>
    public int CalculateResourceMax(ResourceType type) => mapElements.OfType<ResourceStoreBuilding>()
        .Where(storage => storage.IsCreated()).Sum(storage => storage.GetResourceByType(type)?.MaxAmount ?? 0);

    private void CalculateLootableResources()
    {
        MaxPotentialResourcesLooted = [];
        foreach (var building in mapElements.OfType<ResourceBuilding>())
        {
            if (building.StoredResources is [var resource, ..])
                MaxPotentialResourcesLooted[resource.Type] = MaxPotentialResourcesLooted.GetValueOrDefault(resource.Type) + resource.Amount;
        }
    }
}
