/*
 * Manages the stored resource for the buildings derived from it: making, resizing, copying, saving
 * and loading it. A derived class calls SetStoredResource from its RefreshMaster, and the read and
 * serialize helpers from its specialization methods. Apart from Clone, the code looks at entry 0
 * alone. The list is empty between a load without data and the next SetStoredResource.
 */
namespace Tovari;

/// <summary>A building that holds resources which attackers can take.</summary>
public abstract partial class ResourceBuilding : Building
{
    /// <summary>There is always one entry.</summary>
    public List<BaseResource> StoredResources { get; set; } = [];

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.ResourceBuilding;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override uint CalculateFavoriteMask() => base.CalculateFavoriteMask() | 1u << (int)CardFavorite.Treasure;

    public override MapElement Clone()
    {
        var clone = (ResourceBuilding)base.Clone();
        // Makes new entries, so that a change of amount in the clone leaves this building's stock
        // alone.
        clone.StoredResources = StoredResources.ConvertAll(resource => Create(resource.Type, resource.MaxAmount, resource.Amount));
        return clone;
    }

    /// <summary>The new form of a building keeps what the old one held.</summary>
    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        // Only the amount passes over; type and capacity stay those of the new form. If either
        // list is empty, nothing is copied.
        if (father is ResourceBuilding old && StoredResources.Count > 0 && old.StoredResources.Count > 0)
            StoredResources[0].SetAmount(old.StoredResources[0].Amount);
    }

    /// <summary>
    /// The type counts only when the entry is made. A building without a field counts as not
    /// frozen, so its capacity is set too.
    /// </summary>
    protected void SetStoredResource(ResourceType type, int capacity)
    {
        if (StoredResources.Count == 0)
            StoredResources.Add(Create(type, capacity, 0));
        else if (field is not { IsFreezeResources: true })
            StoredResources[0].SetMaxAmount(capacity);
    }

    /// <summary>
    /// An empty list gives offset 0, which FlatBuffers treats as an absent field.
    /// </summary>
    protected static Offset<BaseResourceData> SerializeStoredResource(FlatBufferBuilder fbb, List<BaseResource> resources) =>
        resources.Count == 0 ? default : resources[0].Serialize(fbb, false);

    protected void ReadStoredResource(BaseResourceData? data)
    {
        StoredResources.Clear();
        if (data != null)
            StoredResources.Add(BaseResource.CreateFromData(data));
    }

    private static BaseResource Create(ResourceType type, int maxAmount, int amount)
    {
        var resource = new BaseResource(type);
        resource.Initialize(maxAmount, amount);
        return resource;
    }
}
