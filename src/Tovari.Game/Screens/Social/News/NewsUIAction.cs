using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the news for all players and for this player, newest first.</summary>
public class NewsUIAction : GUISharedViewAction<NewsUIView>
{
    public NewsUIAction() => Properties.Add(new GUIControllerInfo
    {
        Name = "PageButton", Visible = GameEnvironment.GetVokSettings().UseNetWork, ClickEvent = static _ => new GUIWebViewAction(URLType.News).Perform(),
    });
}

public class NewsUIView : GUIStackableView
{
    private NewsSubview? newsSubview;

    public NewsUIView()
    {
        WindowTitle = "お知らせ";
        TemplatePathList.Add(GUITemplatePaths.NEWS_MENU);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var cache = NewsCache.Instance;
        newsSubview = new NewsSubview(this);
        cache.AddObservers += OnAddSummary;
        cache.RemoveObservers += OnRemoveSummary;
        newsSubview.Create();
        ShowEmptyLabel();
        cache.UpdateLastReadTime(null);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        var cache = NewsCache.Instance;
        cache.AddObservers -= OnAddSummary;
        cache.RemoveObservers -= OnRemoveSummary;
        cache.UpdateLastReadTime(null);
    }

    private void OnAddSummary(NewsSummary summary)
    {
        newsSubview!.AddOnTop(summary);
        // FindRow returns null if the player has scrolled far down. The news then stays marked as new.
        newsSubview.FindRow<NewsScrollItemComponent>(NewsSubview.GetKey(summary))?.HideNewMark();
        ShowEmptyLabel();
        NewsCache.Instance.UpdateLastReadTime(null);
    }

    private void OnRemoveSummary(NewsSummary summary)
    {
        newsSubview!.RemoveById(NewsSubview.GetKey(summary));
        ShowEmptyLabel();
    }

    private void ShowEmptyLabel() => UpdateProperty(Text("EmptyLabel", OnlineFeatures.GetEmptyText("お知らせはありません。"), NewsCache.Instance.Elements.Count == 0));
}

public class NewsSubview(GUIWindowedView view) : GUIRecordListSubview<NewsSummary>(view, GUITemplatePaths.NEWS_SCROLL)
{
    /// <summary>News after this date is marked as new. Copied, because the cache updates its date while the list is open.</summary>
    private readonly DateTime lastReadDate = NewsCache.Instance.LastReadDate;

    /// <summary>Returns a unique key, because news items of different kinds may have the same id.</summary>
    public static long GetKey(NewsSummary summary) => summary.NewsId << 1 | (long)summary.NewsType;

    protected override IEnumerable<NewsSummary> GetRecords() => NewsCache.Instance.Elements.AsEnumerable().Reverse();

    protected override long GetId(NewsSummary record) => GetKey(record);

    protected override string GetRowTemplatePath(NewsSummary record) => GUITemplatePaths.NEWS_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, NewsSummary record)
        => row.GetComponent<NewsScrollItemComponent>()!.Initialize(record, record.CreatedDate > lastReadDate);
}
