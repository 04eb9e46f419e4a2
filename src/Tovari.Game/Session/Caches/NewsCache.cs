using Tovari.Engine;

namespace Tovari;

/// <summary>The news that a server has, the oldest first.</summary>
public class NewsCache : PostCache<NewsSummary>
{
    public static NewsCache Instance => World.Current.State<NewsCache>();

    protected override ReadDateType ReadDateType => ReadDateType.News;

    protected override NotifyCountType? BatchType => NotifyCountType.News;

    protected override void Load() => Load(Session.ExecuteNewsService(new GetNewsListCommand()), static news => news);

    protected override DateTime GetDate(NewsSummary news) => news.CreatedDate;

    protected override void Follow()
    {
        Follow<AddNewsNotify>(notice =>
        {
            var news = notice.NewsSummary!;
            Add(news, known => (known.NewsType, known.NewsId) == (news.NewsType, news.NewsId));
        });
        Follow<RemoveNewsNotify>(notice => TryRemove(Elements.Find(news => (news.NewsType, news.NewsId) == (notice.NewsType, notice.NewsId))));
    }
}
