/*
 * Holds a single stock whose capacity comes from the master record, and links that stock to the
 * wallet of the field's user. Loading reads the saved stock first, then refreshes the master
 * record, which creates or resizes the stock and sets the sub ID. InitializeCommonContext then
 * registers the stock with the wallet and subscribes DestroyEvent, which undoes the registration.
 * The battle flag is carried from the initialization methods to that removal.
 */
namespace Tovari;

/// <summary>A storage for one resource. Increases the capacity of the player's wallet, and contains a part of the amount in the wallet.</summary>
public class ResourceStoreBuilding : ResourceBuilding
{
    /// <summary>
    /// Kept apart from the master record so that GetSubId works before the record is loaded, when
    /// ResourceType would throw.
    /// </summary>
    private int subId;
    private ResourceStoreBuildingMaster? storeMaster;
    /// <summary>
    /// Reset by InitializeCommonContext and set by InitializeMinimalBattleContext, so the common
    /// initialization has to run first for the flag to stay set.
    /// </summary>
    private bool isInitializedBattle;

    public ResourceStoreBuilding()
    {
    }

    /// <summary>The given capacity is used until the master record is loaded.</summary>
    public ResourceStoreBuilding(int level, ResourceType type, int maxCapacity) : base(level, (int)type)
    {
        subId = (int)type;
        InitializeStoredBaseResource(type, maxCapacity);
    }

    public ResourceType ResourceType => storeMaster!.ResourceType;

    /// <summary>Amount that this storage adds to the player's maximum mana in battles.</summary>
    public int MaxMana => storeMaster!.MaxMana;

    public override MapType MapType => MapType.ResourceStorage;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ResourceStoreBuildingMaster;

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            if (MaxMana > 0)
                info.maxMana = MaxMana;
            return info;
        }
    }

    public override int GetSubId() => subId;

    public override string GetPrefabBaseName() => ResourceKind.Find(ResourceType)?.Storage?.ToString() ?? "Unknown";

    /// <summary>
    /// In 1/10000, rounded down: of 5000 stored gold 500 can be looted, of 5000 units of another
    /// resource 100.
    /// </summary>
    public override long GetLootableFractionByType() => ResourceType == ResourceType.Gold ? 1000 : 200;

    public override ResourceType GetDisplayResourceType() => ResourceType;

    public override int GetProcessLimitOrder() => 1;

    public void InitializeStoredResources(ResourceType type, int capacity)
    {
        InitializeStoredBaseResource(type, capacity);
        UpdateSubId();
    }

    public void UpdateSubId() => subId = (int)ResourceType;

    public BaseResource? GetResourceByType(ResourceType type) => StoredResources.Find(resource => resource.Type == type);

    public override void InitializeCommonContext()
    {
        base.InitializeCommonContext();
        isInitializedBattle = false;
        // Without a wallet nothing is registered, so DestroyEvent isn't subscribed here either.
        if (!IsCreated() || field?.User?.Resources is not { } wallet)
            return;
        foreach (var resource in StoredResources)
        {
            wallet.AddResourceStore(resource, false);
            Observe(resource);
        }
        // Removing the handler first keeps a single subscription when the initialization is
        // repeated.
        DestroyObservers -= DestroyEvent;
        DestroyObservers += DestroyEvent;
    }

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        isInitializedBattle = true;
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // Leaves the list empty if there is no saved stock; RefreshMaster then adds one with
        // amount 0. It has to run afterwards, because reading clears the list.
        ReadStoredResource(data.GetSpecialization(new ResourceBuildingData())?.StoredResource);
        RefreshMaster();
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ResourceBuildingData;
        offset = ResourceBuildingData.CreateResourceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref storeMaster);
        InitializeStoredResources(ResourceType, storeMaster!.MaxCapacity);
    }

    private void DestroyEvent()
    {
        DestroyObservers -= DestroyEvent;
        foreach (var resource in StoredResources)
        {
            resource.RemoveValueChangeObserver(ExecuteUpdateResource);
            // Tells the wallet whether the storage is removed after battle initialization.
            field?.User?.Resources.RemoveResourceStore(resource, isInitializedBattle);
        }
    }
}
