namespace Tovari;

/// <summary>What one campaign stage still holds for the player.</summary>
public partial class CampaignReward : IFlatSerializable<CampaignRewardData>, IBaseFlatSerializable
{
    public Offset<CampaignRewardData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(CampaignRewardData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
