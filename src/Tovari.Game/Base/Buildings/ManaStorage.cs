/*
 * Keeps a single mana entry with a capacity of 0 and saves it in the ResourceBuildingData table
 * through the helpers of ResourceBuilding.
 */
namespace Tovari;

public partial class ManaStorage : ResourceBuilding
{
    public override MapType MapType => MapType.ManaStorage;

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        ReadStoredResource(data.GetSpecialization(new ResourceBuildingData())?.StoredResource);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ResourceBuildingData;
        offset = ResourceBuildingData.CreateResourceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        // Adds an empty mana entry if loading left none; otherwise it only sets the capacity, and
        // not while the field freezes resources.
        SetStoredResource(ResourceType.Mana, 0);
    }
}
