using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one board at a time. The server tells of another player's board only while it is looked at.</summary>
public class TimeLineUIView : GUIStackableView
{
    private TimeLineSubview? timeLineSubview;

    public TimeLineUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.TIME_LINE_MENU);
        NaviSystem.Instance.IsOpenedTimeline = true;
    }

    public TimeLineCache? TimeLineCache { get; private set; }

    public TextInput Input => FastFindInChildrenCache("TweetInputLabel")!.GetComponent<TextInput>()!;

    /// <summary>Leaves the board that was shown, also one that hasn't come yet.</summary>
    public void Initialize(long userId)
    {
        ClearSubview();
        ClearCache();
        TimeLineCache = TimeLineCache.Get(userId);
        TimeLineCache.ChangeCurrentView(TimeLineCache);
        ShowEmptyLabel();
        // A new friend brings his posts: the own board comes anew then.
        TimeLineCache.CreatedObservers += OnLoaded;
        if (TimeLineCache.IsMine)
        {
            CreateSubview();
            TimeLineCache.UpdateLastReadTime(null);
            return;
        }
        TimeLineCache.Create();
        GameLogicComponent.ExecutePlayerService(new UpdateWatcherCommand(WatcherType.TimeLine, userId));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ClearSubview();
        ClearCache();
    }

    private void OnLoaded()
    {
        if (timeLineSubview == null)
        {
            CreateSubview();
            return;
        }
        timeLineSubview.UpdateElements(timeLineSubview.Create);
        ShowEmptyLabel();
    }

    private void CreateSubview()
    {
        timeLineSubview = new TimeLineSubview(this, TimeLineCache!);
        TimeLineCache!.AddObservers += OnAddTweet;
        TimeLineCache.RemoveObservers += OnRemoveTweet;
        TimeLineCache.UpdateReinforcementObservers += timeLineSubview.OnUpdateReinf;
        timeLineSubview.Create();
        ShowEmptyLabel();
    }

    private void OnAddTweet(TweetMessage tweet)
    {
        timeLineSubview!.OnAddTweet(tweet);
        ShowEmptyLabel();
    }

    private void OnRemoveTweet(TweetMessage tweet)
    {
        timeLineSubview!.OnRemoveItem(tweet);
        ShowEmptyLabel();
    }

    /// <summary>A board that hasn't come yet isn't empty.</summary>
    private void ShowEmptyLabel() => FastFindInChildrenCache("EmptyLabel")?.SetActive(timeLineSubview != null && TimeLineCache!.Elements.Count == 0);

    private void ClearSubview()
    {
        if (timeLineSubview == null)
            return;
        TimeLineCache!.AddObservers -= OnAddTweet;
        TimeLineCache.RemoveObservers -= OnRemoveTweet;
        TimeLineCache.UpdateReinforcementObservers -= timeLineSubview.OnUpdateReinf;
        CloseCameraScrollSubview();
        timeLineSubview = null;
    }

    private void ClearCache()
    {
        if (TimeLineCache == null)
            return;
        TimeLineCache.CreatedObservers -= OnLoaded;
        if (TimeLineCache.IsMine)
        {
            TimeLineCache.UpdateLastReadTime(null);
        }
        else if (TimeLineCache.IsCreated)
        {
            GameLogicComponent.ExecutePlayerService(new ReleaseWatcherCommand(WatcherType.TimeLine, TimeLineCache.UserId));
            TimeLineCache.Clear();
        }
        TimeLineCache.ChangeCurrentView(null);
        TimeLineCache = null;
    }
}
