/*
 * Serves a fixed list of news and hands out the gems attached to one item once per user. NewsBook
 * stores who has taken them, and both the list and the details derive their reward and its
 * obtained flag from it. GetNewsReward checks the book, gives the present, records it and then
 * saves.
 */
namespace Tovari.Server;

/// <summary>The news whose presents each user has taken, by user id.</summary>
public sealed class NewsBook
{
    public Dictionary<long, HashSet<long>> Taken { get; set; } = [];
}

/// <summary>Shows the same two news items to every user. One of them has a present.</summary>
public class NewsHandler : ServiceHandler, NewsService
{
    private const long RewardNewsId = 2;
    private const int Gems = 30;

    private static readonly (long Id, string Title, string Text)[] AllNews =
    [
        (1, "試しのサーバーへようこそ", "ここは試しのサーバーです。\n好きなだけ遊んで、壊して、確かめてください。"),
        (RewardNewsId, "開幕のお祝い", "みなさんに紅玉をお配りします。"),
    ];

    /// <summary>
    /// The first read stores an empty set for the user and returns that same set, so a caller's Add
    /// changes the book itself.
    /// </summary>
    private HashSet<long> Taken => Server.GetState<NewsBook>().Taken.TryGetValue(Account.Id, out var taken) ? taken : Server.GetState<NewsBook>().Taken[Account.Id] = [];

    private ItemSet Reward
    {
        get
        {
            var gems = ItemSet.CreateByFreeGems(Gems);
            // After the present is taken, the reward is an empty item set, not null.
            if (Taken.Contains(RewardNewsId))
                gems.SetEmpty();
            return gems;
        }
    }

    public List<NewsSummary> GetNewsList() => [.. AllNews.Select(news => new NewsSummary
    {
        NewsId = news.Id, Title = news.Title, Summary = news.Text.Split('\n')[0], CreatedDate = Account.InstallTime, IsRewardNews = news.Id == RewardNewsId,
        IsAlreadyObtained = Taken.Contains(news.Id), RewardItemSet = news.Id == RewardNewsId ? Reward : null,
    })];

    public News? GetNewsDetails(NewsType newsType, long newsId)
    {
        // For an unknown id, Array.Find returns the default tuple, whose Id is 0. The pattern
        // therefore requires a positive Id, and ids in AllNews must stay above 0.
        if (newsType != NewsType.Official || Array.Find(AllNews, news => news.Id == newsId) is not { Id: > 0 } found)
            return null;
        var gems = new NewsResourceReward(Player.Resources.GetResourceByType(ResourceType.Gems), ResourcePlatformType.ANY, 0, 0);
        var news = newsId == RewardNewsId ? new RewardNews(newsType, newsId, gems) { ItemSet = Reward, IsAlreadyObtained = Taken.Contains(newsId) } : new News(newsType, newsId);
        (news.Title, news.Message, news.CreatedDate) = (found.Title, found.Text, Account.InstallTime);
        return news;
    }

    public GetNewsRewardResult GetNewsReward(NewsType newsType, long newsId)
    {
        if (newsId != RewardNewsId)
            return GetNewsRewardResult.NotRewardNews;
        if (Taken.Contains(newsId))
            return GetNewsRewardResult.AlreadyObtained;
        // Reward must be read before the id is added to Taken, because afterwards it is empty and
        // the user would get nothing.
        new Letters(Server).GiveOrSend(Account, Reward, ResourceChangeReason.UNKNOWN, "お知らせの贈り物");
        Taken.Add(newsId);
        Server.Save<NewsBook>();
        Save();
        return GetNewsRewardResult.Success;
    }

    public bool ReadNews(NewsType newsType, long newsId) => true;

    public bool ReadAllNews() => true;
}
