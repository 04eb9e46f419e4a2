/*
 * Holds a resource type and a count that can be added straight to a player, shown as a battle
 * reward, or written to and read from a FlatBuffer. Both values come from the constructor or from
 * Deserialize, which overwrites them.
 */
namespace Tovari;

/// <summary>An amount of a resource, for example as a reward.</summary>
public class RewardResource : IBattleRewardElement, IFlatSerializable<RewardResourceData>, IBaseFlatSerializable
{
    public RewardResource()
    {
    }

    public RewardResource(ResourceType type, int count) => (ResourceType, Number) = (type, count);

    public ResourceType ResourceType { get; private set; }

    public int Number { get; private set; }

    public string DisplayName => "資源";

    public string TexturePath => ResourceTypeToBattleRewardIconName(ResourceType);

    public static string ResourceTypeToBattleRewardIconName(ResourceType type) => ResourceKind.Find(type)?.RewardIcon ?? "";

    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "")
    {
        // The PrioritizedResources case has to precede the general one, which would match it too,
        // so that these amounts are booked through AddForFree.
        var detail = player.Resources.GetResourceByType(ResourceType) switch
        {
            PrioritizedResources gems => gems.AddForFree(Number, reason, comm),
            { } resource => resource.Add(Number, reason, comm),
            null => null,
        };
        // True only if the resource exists and nothing was over. The add has already run by now,
        // so false doesn't undo it.
        return detail?.OverAmount == 0;
    }

    public Offset<RewardResourceData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var reward = RewardResourceData.CreateRewardResourceData(fbb, ResourceType, Number);
        // Only a root object finishes the buffer; one nested in another table must leave it open
        // for its parent.
        if (finalize)
            RewardResourceData.FinishRewardResourceDataBuffer(fbb, reward);
        return reward;
    }

    public void Deserialize(RewardResourceData data) => (ResourceType, Number) = (data.ResourceType, data.Number);

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"RewardResource({ResourceType}) x{Number}";
}
