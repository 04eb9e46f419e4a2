namespace Tovari;

/// <summary>The wallet of one player.</summary>
public partial class UserResources : IFlatSerializable<UserResourcesData>, IBaseFlatSerializable
{
    public UserResources(UserResourcesData data, long userId) => throw new NotImplementedException();

    /// <summary>Null for what nobody can have in a purse.</summary>
    public BaseResource? GetResourceByType(ResourceType type) => throw new NotImplementedException();

    public Offset<UserResourcesData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(UserResourcesData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
