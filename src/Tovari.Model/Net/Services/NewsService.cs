/*
 * Declares the calls for listing news, reading them and getting their rewards.
 */
namespace Tovari;

public interface NewsService : Service
{
    List<NewsSummary> GetNewsList();

    /// <summary>
    /// May be null, so callers must expect news without details.
    /// </summary>
    News? GetNewsDetails(NewsType newsType, long newsId);

    GetNewsRewardResult GetNewsReward(NewsType newsType, long newsId);

    bool ReadNews(NewsType newsType, long newsId);

    bool ReadAllNews();
}
