using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one timeline at a time. While another player's timeline is open, the server reports new posts on it.</summary>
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

    /// <summary>Shows a player's timeline and closes the previous one, even if that is still loading.</summary>
    public void Initialize(long userId)
    {
        ClearSubview();
        ClearCache();
        TimeLineCache = TimeLineCache.Get(userId);
        TimeLineCache.ChangeCurrentView(TimeLineCache);
        ShowEmptyLabel();
        // Also needed for the player's own timeline, which is reloaded when he gains or loses a friend.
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
        // This is the player's own timeline. Its list is created without waiting for the posts.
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

    /// <summary>Shows the label if the timeline is empty, but not while another player's timeline is loading.</summary>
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
