namespace Tovari;

/// <summary>
/// The remaining resources of a stage, and which of its rewards the player has already got. A property is null or empty if the stage has no such
/// rewards, or if the data isn't known.
/// </summary>
public class CampaignReward : IFlatSerializable<CampaignRewardData>, IBaseFlatSerializable
{
    public CampaignReward()
    {
    }

    public CampaignReward(BaseResource[]? resources, bool[]? isGotMedalRewards, bool[]? isGotClearTimeRewards) =>
        (Resources, IsGotMedalRewards, IsGotClearTimeRewards) = (resources, isGotMedalRewards, isGotClearTimeRewards);

    public BaseResource[]? Resources { get; set; }

    /// <summary>For each star, whether the player has got its reward.</summary>
    public bool[]? IsGotMedalRewards { get; set; }

    public bool[]? IsGotClearTimeRewards { get; set; }

    public Offset<CampaignRewardData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var resources = Resources == null ? default : CampaignRewardData.CreateResourcesVector(fbb, FlatArray.Serialize(fbb, Resources));
        var medals = IsGotMedalRewards is { Length: > 0 } ? CampaignRewardData.CreateIsGotMedalRewardsVector(fbb, IsGotMedalRewards) : default;
        var times = IsGotClearTimeRewards is { Length: > 0 }
            ? CampaignRewardData.CreateIsGotClearTimeRewardsVector(fbb, IsGotClearTimeRewards)
            : default;
        var reward = CampaignRewardData.CreateCampaignRewardData(fbb, resources, medals, times);
        if (finalize)
            CampaignRewardData.FinishCampaignRewardDataBuffer(fbb, reward);
        return reward;
    }

    public void Deserialize(CampaignRewardData data)
    {
        if (data.ResourcesLength > 0)
            Resources = [.. Enumerable.Range(0, data.ResourcesLength).Select(i => BaseResource.CreateFromData(data.GetResources(i)!))];
        if (data.IsGotMedalRewardsLength > 0)
            IsGotMedalRewards = [.. Enumerable.Range(0, data.IsGotMedalRewardsLength).Select(data.GetIsGotMedalRewards)];
        if (data.IsGotClearTimeRewardsLength > 0)
            IsGotClearTimeRewards = [.. Enumerable.Range(0, data.IsGotClearTimeRewardsLength).Select(data.GetIsGotClearTimeRewards)];
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
