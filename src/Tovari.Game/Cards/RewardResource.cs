/*
 * Carries a resource type and its amount as a battle reward and converts both to and from a flat
 * buffer. Outside code sets them only through the constructor or Deserialize.
 */
namespace Tovari;

/// <summary>A granted amount of one resource.</summary>
public partial class RewardResource : IBattleRewardElement, IFlatSerializable<RewardResourceData>, IBaseFlatSerializable
{
    /// <summary>
    /// Leaves the default type and an amount of 0, for an instance that Deserialize fills
    /// afterwards.
    /// </summary>
    public RewardResource()
    {
    }

    public RewardResource(ResourceType type, int count) => (ResourceType, Number) = (type, count);

    public ResourceType ResourceType { get; private set; }

    public int Number { get; private set; }

    public string DisplayName => throw new NotImplementedException();

    public string TexturePath => throw new NotImplementedException();

    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm) => throw new NotImplementedException();

    public Offset<RewardResourceData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var reward = RewardResourceData.CreateRewardResourceData(fbb, ResourceType, Number);
        // Finishing closes the buffer around this record as its root, so a caller that nests the
        // reward in a larger record must pass false.
        if (finalize)
            RewardResourceData.FinishRewardResourceDataBuffer(fbb, reward);
        return reward;
    }

    public void Deserialize(RewardResourceData data) => (ResourceType, Number) = (data.ResourceType, data.Number);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"RewardResource({ResourceType}) x{Number}";
}
