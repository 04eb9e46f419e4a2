/*
 * Wraps the news operations as commands that each make one call to NewsService and return its
 * answer unchanged. Where a command concerns a single news item, it names the item by type and id
 * together, so both must be kept from the list.
 */
namespace Tovari;

[WireType]
public class GetNewsListCommand : ServiceFunctionCommand<List<NewsSummary>, NewsService>
{
    public override List<NewsSummary> Execute(NewsService service) => service.GetNewsList();
}

/// <summary>Gets a news item with its full text; null if it has been withdrawn.</summary>
[WireType]
public class GetNewsDetailsCommand(NewsType newsType, long newsId) : ServiceFunctionCommand<News?, NewsService>
{
    private readonly NewsType newsType = newsType;
    private readonly long newsId = newsId;

    public override News? Execute(NewsService service) => service.GetNewsDetails(newsType, newsId);
}

/// <summary>
/// The result is only a status and doesn't say what was granted.
/// </summary>
[WireType]
public class GetNewsRewardCommand(NewsType newsType, long newsId) : ServiceFunctionCommand<GetNewsRewardResult, NewsService>
{
    private readonly NewsType newsType = newsType;
    private readonly long newsId = newsId;

    public override GetNewsRewardResult Execute(NewsService service) => service.GetNewsReward(newsType, newsId);
}

/// <summary>
/// Stored as an int, unlike the byte enums of other commands, and numbered by position: Unknown is
/// 5 and ItemIsMax is 7. Add new members at the end to keep these numbers. Success is 0, which a
/// failed request also has as its result.
/// </summary>
public enum GetNewsRewardResult
{
    Success,
    CardIsMax,
    AlreadyObtained,
    NotRewardNews,
    UnknownNews,
    Unknown,
    ResourceIsMax,
    ItemIsMax,
}

/// <summary>Reports that the player has opened a news item.</summary>
[WireType]
public class ReadNewsCommand(NewsType newsType, long newsId) : ServiceFunctionCommand<bool, NewsService>
{
    private readonly NewsType newsType = newsType;
    private readonly long newsId = newsId;

    public override bool Execute(NewsService service) => service.ReadNews(newsType, newsId);
}

/// <summary>Reports that the player has read all news.</summary>
[WireType]
public class ReadNewsListCommand : ServiceFunctionCommand<bool, NewsService>
{
    public override bool Execute(NewsService service) => service.ReadAllNews();
}
