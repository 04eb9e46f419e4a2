namespace Tovari;

/// <summary>Resources in the storages and producers of the base.</summary>
public partial class Field
{
    private static readonly ResourceType[] StoredResourceTypes = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk];

    /// <summary>Largest possible loot, as last calculated.</summary>
    public Dictionary<ResourceType, int> MaxPotentialResourcesLooted { get; set; } = [];

    /// <summary>Calculates the largest possible loot, which is everything in the buildings. Ignores the parameters.</summary>
    public void CalculateLootableResources(bool isSinglePlayer, Player attackPlayer) => CalculateLootableResources();

    /// <inheritdoc cref="CalculateLootableResources(bool, Player)"/>
    public void CalculateLootableResources(bool isSinglePlayer, int levelDifference, bool setAmount) => CalculateLootableResources();

    /// <inheritdoc cref="CalculateLootableResources(bool, Player)"/>
    public void CalculateLootableResourcesByFixedAmounts(Dictionary<ResourceType, int> fixedAmounts) => CalculateLootableResources();

    public int GetResourceStoreAmount(ResourceType type) => GetTotalStorageResources().GetValueOrDefault(type);

    public Dictionary<ResourceType, int> GetTotalStorageResources()
    {
        var totals = new Dictionary<ResourceType, int>();
        foreach (var resource in mapElements.OfType<ResourceStoreBuilding>().SelectMany(storage => storage.StoredResources))
            totals[resource.Type] = totals.GetValueOrDefault(resource.Type) + resource.Amount;
        return totals;
    }

    /// <summary>Returns the stocks of one resource in the buildings of a class, except those that aren't built yet.</summary>
    public BaseResource[] GetStoredResrouces<T>(ResourceType type) where T : ResourceBuilding =>
        [.. mapElements.OfType<T>().Where(building => building.IsCreated())
            .SelectMany(building => building.StoredResources).Where(resource => resource.Type == type)];

    /// <summary>Distributes a defender's resources among his buildings, storages first.</summary>
    public void AllocateResourcesForSingleStage(UserResources resources)
    {
        foreach (var type in StoredResourceTypes)
        {
            resources.DivideResourcesForSingleStage(
                type, GetStoredResrouces<ResourceStoreBuilding>(type), GetStoredResrouces<ResourceProduceBuilding>(type));
        }
    }

    /// <summary>
    /// Registers the storages with the owner's wallet, which distributes its resources among them. Skips storages that aren't built yet.
    /// </summary>
    /// <param name="silent">Whether to leave the amounts in the storages unchanged for now.</param>
    public void RefreshAllResources(bool silent)
    {
        var wallet = User!.Resources;
        wallet.ClearStoreSetDictionary();
        foreach (var resource in mapElements.OfType<ResourceStoreBuilding>().Where(storage => storage.IsCreated())
                     .SelectMany(storage => storage.StoredResources))
            wallet.AddResourceStore(resource, silent);
    }

    /// <summary>Returns how much of a resource the storages can hold. Skips storages that aren't built yet.</summary>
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
