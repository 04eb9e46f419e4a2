/*
 * Derives the resource type, prefab name, mana and capacity of a storage from storeMaster, which
 * RefreshMaster has to load before they are read. The stock itself lives in the list of
 * ResourceBuilding, and the inherited helpers size, save and load it.
 */
namespace Tovari;

/// <summary>Holds its share of what is in the player's wallet, and makes room for more.</summary>
public partial class ResourceStoreBuilding : ResourceBuilding
{
    private ResourceStoreBuildingMaster? storeMaster;

    public ResourceType ResourceType => storeMaster!.ResourceType;

    /// <summary>Mana that the storage adds to the player's battles.</summary>
    public int MaxMana => storeMaster!.MaxMana;

    public override MapType MapType => MapType.ResourceStorage;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ResourceStoreBuildingMaster;

    public override int GetSubId() => (int)ResourceType;

    public override string GetPrefabBaseName() => ResourceType switch
    {
        ResourceType.Gold => "GoldStorage",
        ResourceType.Wheat => "WheatStorage",
        ResourceType.Milk => "MilkTank",
        _ => "Unknown",
    };

    /// <summary>
    /// Null if the list is empty or its entry is of another type, so callers must check.
    /// </summary>
    public BaseResource? GetResourceByType(ResourceType type) => StoredResources.Find(resource => resource.Type == type);

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        ReadStoredResource(data.GetSpecialization(new ResourceBuildingData())?.StoredResource);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        // ManaStorage writes the same kind, so the kind alone doesn't tell which of the two
        // classes an element belongs to.
        kind = MapElemDataSpec.ResourceBuildingData;
        offset = ResourceBuildingData.CreateResourceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        // Comes first because the next line reads both type and capacity from storeMaster.
        GetSpecializedMaster(ref storeMaster);
        SetStoredResource(ResourceType, storeMaster!.MaxCapacity);
    }
}
