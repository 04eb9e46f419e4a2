/*
 * Derives the resource type, prefab name and room layout of a producing building from
 * produceMaster. RefreshMaster loads that master and then sizes the stock entry to its
 * MaxCapacity; until it has run, ResType and what depends on it fail on null. The stock is saved
 * in a table of its own kind, ResourceProduceBuildingData, and read back from the same one.
 */
namespace Tovari;

/// <summary>A mine, a field or a farm: its stock grows until the player collects it.</summary>
public partial class ResourceProduceBuilding : ResourceBuilding
{
    /// <summary>
    /// One array serves all callers, so nobody may write to it.
    /// </summary>
    private static readonly bool[,] unknownRooms = { { true } };

    private ResourceProduceBuildingMaster? produceMaster;

    public ResourceType ResType => produceMaster!.ResourceType;

    public override MapType MapType => MapType.ResourceProduction;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.ResourceProduceBuildingMaster;

    public bool IsBoostable => throw new NotImplementedException();

    /// <summary>
    /// Tells mines, fields and farms apart, which share one MapType.
    /// </summary>
    public override int GetSubId() => (int)ResType;

    public override string GetPrefabBaseName() => ResType switch
    {
        ResourceType.Gold => "GoldMine",
        ResourceType.Wheat => "WheatField",
        ResourceType.Milk => "Farm",
        _ => "Unknown",
    };

    /// <summary>
    /// Gold keeps the layout of the base class, wheat and milk take the larger one, and another
    /// type gets a single cell.
    /// </summary>
    public override bool[,] GetRoomsInternal() => ResType switch
    {
        ResourceType.Gold => Rooms.COMMON_6_6,
        ResourceType.Wheat or ResourceType.Milk => Rooms.COMMON_10_10,
        _ => unknownRooms,
    };

    public ResourceType GetDisplayResourceType() => ResType;

    public int GetBoostRequiredGems(DateTime time) => throw new NotImplementedException();

    public void Boost() => throw new NotImplementedException();

    public bool FixBrokenData() => throw new NotImplementedException();

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // Replaces the entry: without saved data the list stays empty until RefreshMaster adds
        // one.
        ReadStoredResource(data.GetSpecialization(new ResourceProduceBuildingData())?.StoredResource);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ResourceProduceBuildingData;
        offset = ResourceProduceBuildingData.CreateResourceProduceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        // Must come before the next line, since ResType reads produceMaster.
        GetSpecializedMaster(ref produceMaster);
        SetStoredResource(ResType, produceMaster!.MaxCapacity);
    }
}
