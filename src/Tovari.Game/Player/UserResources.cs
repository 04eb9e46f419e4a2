/*
 * Holds a player's resources in one list, with an entry for each type that the constructor
 * creates. Lookups search that list by type, and the amounts, the snapshot and the updates all
 * read the same entries. Callers get the entry itself, not a copy, so adding to it or subtracting
 * from it changes the wallet directly.
 */
namespace Tovari;

/// <summary>The wallet of one player.</summary>
public partial class UserResources : IFlatSerializable<UserResourcesData>, IBaseFlatSerializable
{
    private readonly List<BaseResource> resources = [];

    /// <summary>What a new player has.</summary>
    public UserResources(long userId)
    {
        Create(ResourceType.Gold, 99999999, 1000);
        Create(ResourceType.Wheat, 99999999, 2500);
        Create(ResourceType.Gems, 99999999, 0);
        // Starts at its cap, so all five are there from the beginning. Properties that look up a
        // type without a null check, such as the one for builders, depend on its entry being
        // created here.
        Create(ResourceType.Builders, 5, 5);
        Create(ResourceType.Trophy, 99999999, 0);
        Create(ResourceType.Milk, 99999999, 100);
        Create(ResourceType.GeneralResource, 99999999, 0);
        Create(ResourceType.TournamentPrizeResource, 99999999, 0);
    }

    public UserResources(UserResourcesData data, long userId) => throw new NotImplementedException();

    /// <summary>Those who have nothing to do at present.</summary>
    public BaseResource Builders => GetResourceByType(ResourceType.Builders)!;

    /// <summary>
    /// Null if the wallet has no entry of the type. With two entries of a type, the first would
    /// win.
    /// </summary>
    public BaseResource? GetResourceByType(ResourceType type) => resources.Find(resource => resource.Type == type);

    /// <summary>
    /// A missing type counts as 0, so callers can't tell it from an empty one.
    /// </summary>
    public int GetResourceAmountByType(ResourceType type) => GetResourceByType(type)?.Amount ?? 0;

    public void LogicUpdate() => resources.ForEach(static resource => resource.LogicUpdate());

    /// <summary>
    /// A copy of the amounts at this moment; later changes don't reach it. Two entries of the same
    /// type would make it throw an exception.
    /// </summary>
    public Dictionary<ResourceType, int> GetSimpleDictionary() => resources.ToDictionary(resource => resource.Type, resource => resource.Amount);

    /// <summary>Makes a building's resource hold a part of the wallet's.</summary>
    public void AddResourceStore(BaseResource store, bool silent)
    {
    }

    public void ClearStoreSetDictionary()
    {
    }

    public void DivideResourcesForSingleStage(ResourceType type, BaseResource[] primary, BaseResource[] secondary) =>
        throw new NotImplementedException();

    public Offset<UserResourcesData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(UserResourcesData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    /// <summary>
    /// Doesn't check for an existing entry, so call it once per type. The amount isn't limited to
    /// the cap here.
    /// </summary>
    private void Create(ResourceType type, int maxAmount, int amount)
    {
        var resource = new BaseResource(type);
        resource.Initialize(maxAmount, amount);
        resources.Add(resource);
    }
}
