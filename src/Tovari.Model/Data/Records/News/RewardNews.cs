namespace Tovari;

/// <summary>News with a reward that can be collected once.</summary>
public class RewardNews(NewsType newsType, long newsId, NewsReward? newsReward) : News(newsType, newsId)
{
    public NewsReward? NewsReward { get; set; } = newsReward;

    public bool IsAlreadyObtained { get; set; }

    /// <summary>The reward that the player sees and collects.</summary>
    public ItemSet? ItemSet { get; set; }

    public NewsRewardType NewsRewardType => NewsReward is NewsCardReward ? NewsRewardType.Card : NewsRewardType.Resource;
}

[WireType]
public abstract class NewsReward(object? reward)
{
    private object? reward = reward;

    public abstract string TypeIdString { get; }

    /// <summary>-1 when the reward is no card.</summary>
    public abstract long CardId { get; }

    public abstract int Count { get; }

    public abstract ItemSet CreateItemSet();

    /// <summary>Returns the reward. After deserialization, the untyped field contains a JSON tree, which is converted on first use.</summary>
    protected T Get<T>() where T : class
    {
        if (!SerializeUtils.TryCleanup<T>(reward, out var value) || value == null)
            throw new InvalidCastException($"The reward isn't a {typeof(T).Name}");
        reward = value;
        return value;
    }
}

public enum NewsRewardType : byte
{
    Card,
    Resource,
}

public class NewsCardReward(Card? reward) : NewsReward(reward)
{
    public Card Reward => Get<Card>();

    public override string TypeIdString => Reward.Type.Id.ToString();

    public override long CardId => Reward.Id;

    public override int Count => 1;

    public override ItemSet CreateItemSet() => ItemSet.CreateByCardType(Reward.Type.Id, Reward.Exp, 0, 1);
}
