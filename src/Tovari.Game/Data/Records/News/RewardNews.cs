namespace Tovari;

/// <summary>News with a reward that can be collected once.</summary>
public class RewardNews(NewsType newsType, long newsId, NewsReward? newsReward) : News(newsType, newsId)
{
    public NewsReward? NewsReward { get; set; } = newsReward;

    public bool IsAlreadyObtained { get; set; }

    /// <summary>The reward as the server hands it out.</summary>
    public ItemSet? ItemSet { get; set; }

    public NewsRewardType NewsRewardType => NewsReward is NewsCardReward ? NewsRewardType.Card : NewsRewardType.Resource;
}
