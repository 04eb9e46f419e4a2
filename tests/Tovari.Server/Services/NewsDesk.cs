/*
 * Offers no news: the list is empty, details are null, rewards are unknown, and marking as read
 * simply reports true.
 */
namespace Tovari.Server;

public class NewsDesk : Desk, NewsService
{
    public List<NewsSummary> GetNewsList() => [];

    public News? GetNewsDetails(NewsType newsType, long newsId) => null;

    public GetNewsRewardResult GetNewsReward(NewsType newsType, long newsId) => GetNewsRewardResult.UnknownNews;

    public bool ReadNews(NewsType newsType, long newsId) => true;

    public bool ReadAllNews() => true;
}
