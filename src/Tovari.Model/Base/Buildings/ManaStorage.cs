/*
 * Holds mana as a resource building whose stock is refilled for battle and kept out of looting.
 * RefreshMaster ensures that there is a mana entry, which loading can then overwrite and the
 * battle setup fills.
 */
namespace Tovari;

/// <summary>Stores mana. Is full at the start of a battle, and can't be looted.</summary>
public class ManaStorage : ResourceBuilding
{
    public ManaStorage()
    {
    }

    public ManaStorage(int level, int maxAmount) : base(level) => InitializeStoredBaseResource(ResourceType.Mana, maxAmount);

    public override MapType MapType => MapType.ManaStorage;

    public override long GetLootableFractionByType() => 0;

    public override ResourceType GetDisplayResourceType() => ResourceType.Mana;

    public override int GetProcessLimitOrder() => 1;

    public override void InitializeMinimalBattleContext()
    {
        // Overrides the saved amount, and runs before the base setup so that the base already
        // finds full stores.
        StoredResources.ForEach(static resource => resource.ForceMax());
        base.InitializeMinimalBattleContext();
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // Without a saved resource, the current entry stays.
        if (data.GetSpecialization(new ResourceBuildingData())?.StoredResource is { } resource)
            ReadStoredResource(resource);
    }

    /// <summary>
    /// Deliberately empty: a theft takes nothing from the stock.
    /// </summary>
    protected override void StealResourceInternal(ResourceType type, int amount)
    {
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.ResourceBuildingData;
        offset = ResourceBuildingData.CreateResourceBuildingData(fbb, SerializeStoredResource(fbb, StoredResources)).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        // Adds an empty entry only if there is none, so a repeated refresh neither duplicates it
        // nor resets its amount.
        if (StoredResources.Count == 0)
            StoredResources.Add(CreateResource(ResourceType.Mana, 0, 0));
    }
}
