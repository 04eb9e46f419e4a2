using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the posts of a timeline, newest first. When the list closes, it reports the newly read posts to the server.</summary>
public class TimeLineSubview(GUIWindowedView view, TimeLineCache timeLineCache) : GUIRecordListSubview<TweetMessage>(view, GUITemplatePaths.TIME_LINE_SCROLL)
{
    private readonly List<long> readTweetIds = [];

    public void OnAddTweet(TweetMessage tweet)
    {
        foreach (var row in GetCreatedRows<TimeLineScrollItemComponent>())
            row.UpdateTimeLabel();
        AddOnTop(tweet);
        // FindRow returns null if the player has scrolled far down.
        FindRow<TimeLineScrollItemComponent>(tweet.Id)?.HideNewMark();
        if (IsCameraActive)
            timeLineCache.UpdateLastReadTime(null);
    }

    public void OnRemoveItem(TweetMessage tweet) => RemoveById(tweet.Id);

    public void OnUpdateReinf(ReinfTweetMessage tweet) => FindRow<TimeLineReinfScrollItemComponent>(tweet.Id)?.UpdateReinfGauge(tweet.CurrentCost, tweet.MaxCost);

    /// <summary>Also marks the newly read posts as read on all other timelines that contain them.</summary>
    public override void Destroy()
    {
        base.Destroy();
        foreach (var post in readTweetIds.SelectMany(TimeLineCache.GetTweetMessages))
            post.IsRead = true;
        // Not after the end of the session, which clears the cache.
        if (timeLineCache.IsCreated)
            View.GameLogicComponent.ExecuteTweetService(new ReadTweetCommand(readTweetIds));
    }

    protected override IEnumerable<TweetMessage> GetRecords() => timeLineCache.Elements.AsEnumerable().Reverse();

    protected override long GetId(TweetMessage record) => record.Id;

    protected override string GetRowTemplatePath(TweetMessage record) => record.TweetType switch
    {
        TweetType.Reinforcement => GUITemplatePaths.TIME_LINE_REINF_SCROLL_ITEM,
        TweetType.ShareReplay => GUITemplatePaths.TIME_LINE_SHARE_REPLAY_SCROLL_ITEM,
        TweetType.Stamp => GUITemplatePaths.TIME_LINE_STAMP_SCROLL_ITEM,
        _ => GUITemplatePaths.TIME_LINE_SCROLL_ITEM,
    };

    protected override void FillRow(SceneObject row, TweetMessage record) => row.GetComponent<TimeLineScrollItemComponent>()!.Initialize(record, timeLineCache);

    protected override void OnRowShown(TweetMessage record)
    {
        if (record.IsRead)
            return;
        record.IsRead = true;
        readTweetIds.Add(record.Id);
    }
}
