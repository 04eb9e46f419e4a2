using Velmora;

namespace Tovari;

/// <summary>Rewards of a battle against another player.</summary>
public class BattleReward : IFlatSerializable<BattleRewardData>, IBaseFlatSerializable
{
    public List<Card> RewardCards { get; private set; } = [];

    public List<Item> RewardItems { get; private set; } = [];

    public List<RewardResource> RewardResources { get; private set; } = [];

    /// <summary>The change of the trophies or, in a league battle, of the league points.</summary>
    public int DiffPoint { get; set; }

    public BattleRewardSet[] BattleRewards() =>
        [.. Enumerable.Concat<IBattleRewardElement>(RewardCards, RewardItems).Concat(RewardResources)
            .Select(static reward => new BattleRewardSet(reward, false))];

    public Offset<BattleRewardData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var cards = RewardCards.Count == 0 ? default : BattleRewardData.CreateRewardCardsVector(fbb, FlatArray.Serialize(fbb, RewardCards));
        var items = RewardItems.Count == 0 ? default : BattleRewardData.CreateRewardItemsVector(fbb, FlatArray.Serialize(fbb, RewardItems));
        var resources = RewardResources.Count == 0
            ? default
            : BattleRewardData.CreateRewardResourcesVector(fbb, FlatArray.Serialize(fbb, RewardResources));
        var reward = BattleRewardData.CreateBattleRewardData(fbb, cards, items, resources, DiffPoint);
        if (finalize)
            BattleRewardData.FinishBattleRewardDataBuffer(fbb, reward);
        return reward;
    }

    public void Deserialize(BattleRewardData data)
    {
        if (data.RewardCardsLength > 0)
            RewardCards = [.. FlatArray.Deserialize<Card, CardData>(data.RewardCardsLength, data.GetRewardCards)];
        if (data.RewardItemsLength > 0)
            RewardItems = [.. Enumerable.Range(0, data.RewardItemsLength).Select(i => Item.CreateFromData(data.GetRewardItems(i)!))];
        if (data.RewardResourcesLength > 0)
            RewardResources = [.. FlatArray.Deserialize<RewardResource, RewardResourceData>(data.RewardResourcesLength, data.GetRewardResources)];
        DiffPoint = data.DiffPoint;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => "BattleReward " + string.Concat(BattleRewards().Select(static reward => $"[{reward.Reward}]"));
}

/// <param name="IsBonus">Whether the result screen marks the reward as a bonus.</param>
public readonly record struct BattleRewardSet(IBattleRewardElement Reward, bool IsBonus)
{
    /// <summary>Number of stars, if the reward is for winning them for the first time in a stage; 0 for other rewards.</summary>
    public int Stars { get; init; }

    /// <summary>Whether the reward is for winning a stage within a certain time.</summary>
    public bool IsClearTimeReward { get; init; }
}
