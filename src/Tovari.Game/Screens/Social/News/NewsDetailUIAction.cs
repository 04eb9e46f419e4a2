using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the complete text of a news item.</summary>
public class NewsDetailUIAction : GUISharedViewAction<NewsDetailUIView>
{
    private readonly News news;

    /// <param name="component">The row of this item, which collects the reward.</param>
    public NewsDetailUIAction(News news, NewsScrollItemComponent component)
    {
        this.news = news;
        (View.News, View.WindowTitle) = (news, news.Title ?? "");
        if (news is RewardNews { ItemSet: { } reward })
            Properties.Add(Button("GetRewardButton", () => component.GetReward(news), !reward.IsEmpty()));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        GameLogicComponent.AddFutureBlockingObservers(
            GameLogicComponent.ExecuteNewsService(new ReadNewsCommand(news.NewsType, news.NewsId)),
            () => NewsCache.Instance.OpenNews(news.NewsType, news.NewsId));
    }
}

public class NewsDetailUIView : GUISinglePopupView
{
    public NewsDetailUIView() => TemplatePathList.Add(GUITemplatePaths.NEWS_DETAIL);

    public News? News { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var reward = (News as RewardNews)?.ItemSet;
        FastFindInChildrenCache("OkButton")!.SetActive(reward == null);
        FastFindInChildrenCache("GetRewardButton")!.SetActive(reward != null);
        UpdateProperty(Text("MainLabel", reward == null ? News!.Message : $"{News!.Message}\n{UIUtils.GetDescription(reward, false)}"));
        if (News is RewardNews { NewsReward: NewsResourceReward resource })
            UpdateProperty(Picture("ItemSprite", UIUtils.ResourceTypeToSpriteName(resource.Reward.Type), isVisible: true));
    }
}
