using Tovari.Engine;

namespace Tovari;

/// <summary>The latest posts on one user's timeline (message board), oldest first.</summary>
public class TimeLineCache : PostCache<TweetMessage>
{
    private const int MaxPosts = 100;

    private TimeLineCache(long userId) => UserId = userId;

    /// <summary>Raised with a reinforcement request when the server reports how full its author's castle is.</summary>
    public event Action<ReinfTweetMessage> UpdateReinforcementObservers = static _ => { };

    public long UserId { get; }

    public bool IsMine => UserId == Player.Instance!.Id;

    protected override ReadDateType ReadDateType => ReadDateType.TimeLine;

    protected override long ReadDateTargetId => IsMine ? base.ReadDateTargetId : UserId;

    protected override NotifyCountType? BatchType => IsMine ? NotifyCountType.TimeLine : null;

    private static Boards CurrentBoards => World.Current.State<Boards>();

    public static TimeLineCache Get(long userId)
        => CurrentBoards.ByUser.TryGetValue(userId, out var existing) ? existing : CurrentBoards.ByUser[userId] = new TimeLineCache(userId);

    public static TimeLineCache GetOwn() => Get(Player.Instance!.Id);

    public static void ClearAll()
    {
        foreach (var board in CurrentBoards.ByUser.Values)
            board.Clear();
        CurrentBoards.ByUser.Clear();
    }

    /// <summary>Returns the copies of a post on all cached boards.</summary>
    public static List<TweetMessage> GetTweetMessages(long tweetId) => [.. CurrentBoards.ByUser.Values.Select(board => board.GetBy(tweetId)).OfType<TweetMessage>()];

    /// <summary>Sets the displayed board; null for none. New posts on it don't change the badge.</summary>
    public static void ChangeCurrentView(TimeLineCache? timeLineCache) => CurrentBoards.ViewedTimeLine = timeLineCache;

    public void AddTweet(TweetMessage tweet)
    {
        if (!CanContains(tweet) || !TryAdd(tweet, existing => existing.Id == tweet.Id))
            return;
        if (Elements.Count > MaxPosts)
            TryRemove(Elements[0]);
        Sort();
        RaiseAdded(tweet);
        if (CurrentBoards.ViewedTimeLine?.CanContains(tweet) != true)
            UpdateNotifyCount();
    }

    /// <param name="withoutMyself">Whether to ignore the player's own requests.</param>
    public bool HasReinforcementTweet(bool withoutMyself)
        => Elements.Exists(post => post.TweetType == TweetType.Reinforcement && !(withoutMyself && post.UserId == Player.Instance!.Id));

    protected override void Load()
    {
        if (Session.UseNetwork())
            Load(Session.ExecuteTweetService(new GetTimeLineCommand(UserId)), static posts => posts);
        else
            Elements.AddRange(Player.Instance!.Tweets);
    }

    protected override DateTime GetDate(TweetMessage tweet) => tweet.CreatedDate;

    protected override int GetNotifyCount() => Elements.Count(static post => !post.IsRead && post.UserId != Player.Instance!.Id);

    protected override void Subscribe()
    {
        Subscribe<AddTweetNotify>(notice => AddTweet(notice.TweetMessage!));
        Subscribe<RemoveTweetNotify>(notice => TryRemove(GetBy(notice.TweetMessageId)));
        Subscribe<UpdateReinfCastleCostsNotify>(notice =>
        {
            if (GetBy(notice.TweetMessageId) is not ReinfTweetMessage request || request.UpdateCostsDate >= notice.NotifyDate)
                return;
            (request.CurrentCost, request.MaxCost, request.UpdateCostsDate) = (notice.TargetCost, notice.TargetMaxCost, notice.NotifyDate);
            UpdateReinforcementObservers(request);
        });
    }

    /// <summary>Returns whether the post belongs on this board. A post without a list of boards belongs on all of them.</summary>
    private bool CanContains(TweetMessage tweet) => tweet.TimeLineOwnerIds?.Contains(UserId) != false;

    private TweetMessage? GetBy(long id) => Elements.Find(post => post.Id == id);

    private class Boards
    {
        public Dictionary<long, TimeLineCache> ByUser { get; } = [];

        public TimeLineCache? ViewedTimeLine { get; set; }
    }
}
