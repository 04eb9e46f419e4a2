using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one news item, with a button for its reward if it has one.</summary>
public class NewsScrollItemComponent : Component
{
    [TemplateField] private Label titleLabel;
    [TemplateField] private Label summaryLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private SpriteWidget readSprite;
    [TemplateField] private SpriteWidget prezentIcon;
    [TemplateField] private VKUIButtonComponent detailButton;
    [TemplateField] private VKUIButtonComponent rewardButton;

    private NewsSummary? summary;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    public void Initialize(NewsSummary summary, bool isNew)
    {
        this.summary = summary;
        titleLabel.Text = summary.Title ?? "";
        summaryLabel.Text = summary.Summary ?? "";
        timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(summary.CreatedDate)) + "前";
        readSprite.SceneObject.SetActive(isNew);
        detailButton.ClickEvent += _ => GetNews(news => new NewsDetailUIAction(news, this).Perform(SceneObject));
        prezentIcon.SceneObject.SetActive(summary.IsRewardNews);
        rewardButton.RootObjectOrSelf.SetActive(summary.IsRewardNews);
        rewardButton.ClickEvent += _ => GetNews(GetReward);
        NewsCache.Instance.OpenNewsObservers += OnOpenNews;
        UpdateMessageAndButton();
    }

    public void HideNewMark() => readSprite.SceneObject.SetActive(false);

    public void GetReward(News news) => Session.WhenAnswered(Session.ExecuteNewsService(new GetNewsRewardCommand(news.NewsType, news.NewsId)), result =>
    {
        if (result != GetNewsRewardResult.Success)
        {
            MessageBoxUIAction.CreatePopup("獲得失敗", GetErrorText(result, news));
            return;
        }
        var items = (news as RewardNews)?.ItemSet ?? ItemSet.CreateEmpty();
        ItemSetUIAction.ReceiveItemSet(this.Exists() ? SceneObject : null, items, null, false, false);
        summary!.RewardItemSet = items;
        if (this.Exists())
            UpdateMessageAndButton();
    });

    protected override void OnDestroy() => NewsCache.Instance.OpenNewsObservers -= OnOpenNews;

    private static string GetErrorText(GetNewsRewardResult result, News news) => result switch
    {
        GetNewsRewardResult.CardIsMax => UIStrings.Get("CHARACTER_BOX_FULL"),
        GetNewsRewardResult.AlreadyObtained => "既に取得しています。",
        GetNewsRewardResult.UnknownNews => "現在存在しないお知らせです。",
        GetNewsRewardResult.ResourceIsMax when news is RewardNews { NewsReward: NewsResourceReward reward } => UIUtils.GetDisplayResourceType(reward.Reward.Type) + "が一杯です。",
        _ => "受け取れませんでした。",
    };

    private void GetNews(Action<News> callback) => Session.WhenAnswered(Session.ExecuteNewsService(new GetNewsDetailsCommand(summary!.NewsType, summary.NewsId)), news =>
    {
        if (news != null)
            callback(news);
        else
            MessageBoxUIAction.CreatePopup("お知らせ", "現在存在しないお知らせです。");
    });

    private void OnOpenNews(NewsSummary? opened)
    {
        if (opened == summary)
            HideNewMark();
    }

    /// <summary>If the news has a reward, shows what is left to collect instead of the summary.</summary>
    private void UpdateMessageAndButton()
    {
        if (!summary!.IsRewardNews || summary.RewardItemSet is not { } reward)
            return;
        summaryLabel.Text = UIUtils.GetDescription(reward, true);
        rewardButton.IsEnabled = !reward.IsEmpty();
    }
}
