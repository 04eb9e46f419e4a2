/*
 * Loads the news list from the server, then keeps it current through notices that add or remove
 * single items. The list is sorted after loading and after each addition; a removal leaves the
 * order intact.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The news that a server has, the oldest first.</summary>
public class NewsCache : GameCache<NewsSummary>
{
    public static NewsCache Instance => World.Current.State<NewsCache>();

    protected override ReadDateType ReadDateType => ReadDateType.News;

    protected override NotifyCountType? BatchType => NotifyCountType.News;

    protected override void Load() => Load(Session.ExecuteNewsService(new GetNewsListCommand()), static news => news);

    protected override void OnLoaded() => Sort();

    /// <summary>
    /// The comparison is strict, so news created exactly at the last read date counts as read.
    /// </summary>
    protected override int GetNotifyCount() => Elements.Count(news => news.CreatedDate > LastReadDate);

    protected override void Follow()
    {
        Follow<AddNewsNotify>(notice =>
        {
            var news = notice.NewsSummary!;
            // Type and id together identify an item; a notice for known news ends here, without
            // being announced again.
            if (!TryAdd(news, known => (known.NewsType, known.NewsId) == (news.NewsType, news.NewsId)))
                return;
            Sort();
            TellAdded(news);
            UpdateNotifyCount();
        });
        // Find returns null for unknown news, so TryRemove has to cope with null.
        Follow<RemoveNewsNotify>(notice => TryRemove(Elements.Find(news => (news.NewsType, news.NewsId) == (notice.NewsType, notice.NewsId))));
    }

    private void Sort() => Elements.Sort(static (a, b) => a.CreatedDate.CompareTo(b.CreatedDate));
}

[WireType]
public class GetNewsListCommand : ServiceFunctionCommand<List<NewsSummary>, NewsService>
{
    public override List<NewsSummary> Execute(NewsService service) => service.GetNewsList();
}
