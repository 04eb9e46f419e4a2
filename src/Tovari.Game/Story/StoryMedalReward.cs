namespace Tovari;

[WireType]
public struct StoryMedalReward
{
    public MedalRewardType RewardType;

    /// <summary>Of the item, card or stamp; gems have none.</summary>
    public int Id;

    public int Value;

    public override readonly string ToString() => $"StoryMedalReward... Type:{RewardType}, ID:{Id}, Value:{Value}";
}
