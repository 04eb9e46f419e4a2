using Tovari.Engine;

namespace Tovari;

/// <summary>News from the server, oldest first.</summary>
public class NewsCache : PostCache<NewsSummary>
{
    public static NewsCache Instance => World.Current.State<NewsCache>();

    /// <summary>Raised when the player has opened a news item. The argument is null if the item isn't in the list any more.</summary>
    public event Action<NewsSummary?> OpenNewsObservers = static _ => { };

    protected override ReadDateType ReadDateType => ReadDateType.News;

    protected override NotifyCountType? BatchType => NotifyCountType.News;

    /// <summary>Returns the news published since the player last looked at the list.</summary>
    public List<NewsSummary> GetUnopenList() => Session.UseNetwork() ? Elements.FindAll(news => news.CreatedDate > LastReadDate) : [];

    public void OpenNews(NewsType type, long newsId) => OpenNewsObservers(GetBy(type, newsId));

    protected override int GetNotifyCount() => GetUnopenList().Count;

    protected override void Load() => Load(Session.ExecuteNewsService(new GetNewsListCommand()), static news => news);

    protected override DateTime GetDate(NewsSummary news) => news.CreatedDate;

    protected override void Subscribe()
    {
        Subscribe<AddNewsNotify>(notice =>
        {
            var news = notice.NewsSummary!;
            Add(news, existing => (existing.NewsType, existing.NewsId) == (news.NewsType, news.NewsId));
        });
        Subscribe<RemoveNewsNotify>(notice => TryRemove(GetBy(notice.NewsType, notice.NewsId)));
    }

    private NewsSummary? GetBy(NewsType newsType, long newsId) => Elements.Find(news => (news.NewsType, news.NewsId) == (newsType, newsId));
}
