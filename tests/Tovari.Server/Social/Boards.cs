namespace Tovari.Server;

/// <summary>The latest posts on message boards, the oldest first.</summary>
public sealed class BoardBook
{
    public long LastId { get; set; }

    public List<Post> Posts { get; set; } = [];
}

public sealed class Post
{
    public long Id { get; set; }

    public long Author { get; set; }

    /// <summary>The user that the post is for; <see cref="TweetMessage.TARGET_ALL"/> for all friends.</summary>
    public long Target { get; set; } = TweetMessage.TARGET_ALL;

    public TweetType Type { get; set; }

    public string Text { get; set; } = "";

    public DateTime Date { get; set; }

    /// <summary>Ids of the users whose boards show the post.</summary>
    public HashSet<long> Owners { get; set; } = [];

    public HashSet<long> Readers { get; set; } = [];

    /// <summary>Id of the battle that the post shares; 0 for none.</summary>
    public long Battle { get; set; }

    /// <summary>If the post requests units: how often each user has sent some, by user id.</summary>
    public Dictionary<long, int> Givers { get; set; } = [];
}

/// <summary>Adds posts to the boards of the users concerned, and sends notifications about them.</summary>
internal sealed class Boards(GameServer server)
{
    public const int MaxPostLength = 140;
    private const int MaxPosts = 3000;

    private BoardBook Book => server.GetState<BoardBook>();

    public IReadOnlyList<Post> Posts => Book.Posts;

    public Post? Find(long id) => Book.Posts.Find(post => post.Id == id);

    public List<TweetMessage> GetMessages(long boardOwnerId, long reader)
        => [.. Book.Posts.Where(post => post.Owners.Contains(boardOwnerId)).TakeLast(GetTimeLineCommand.SHOW_LIMIT).Select(post => CreateMessage(post, reader))];

    /// <summary>
    /// Adds a post. With <see cref="TweetMessage.TARGET_ALL"/> as the target, it appears on the boards of the author and all his friends.
    /// </summary>
    public Post Add(Account author, string text, TweetType type, long target, long battle = 0)
    {
        var post = new Post { Id = ++Book.LastId, Author = author.Id, Target = target, Type = type, Text = text, Date = TimeService.UtcNow, Battle = battle };
        post.Owners.Add(author.Id);
        post.Owners.UnionWith(target == TweetMessage.TARGET_ALL ? new Friendships(server).GetFriendIds(author.Id) : [target]);
        Book.Posts.Add(post);
        if (Book.Posts.Count > MaxPosts)
            Book.Posts.RemoveAt(0);
        server.Save<BoardBook>();
        // The author's client displays his ordinary posts without a notification.
        foreach (var reader in GetAccountsToNotify(post).Where(reader => reader != author || type.IsNeedNotifyForMyself()))
            reader.Session!.Notify(new AddTweetNotify { TweetMessage = CreateMessage(post, reader.Id) });
        return post;
    }

    /// <summary>Shows the public posts of two new friends on both boards.</summary>
    public void ShowPostsToBoth(long a, long b)
    {
        foreach (var post in GetPublicPosts(a, b))
            post.Owners.UnionWith([a, b]);
        server.Save<BoardBook>();
    }

    public void HidePostsFromEachOther(long a, long b)
    {
        foreach (var post in GetPublicPosts(a, b))
            post.Owners.Remove(post.Author == a ? b : a);
        server.Save<BoardBook>();
    }

    public void MarkAsRead(long userId, IEnumerable<long> ids)
    {
        foreach (var id in ids)
            Find(id)?.Readers.Add(userId);
        server.Save<BoardBook>();
    }

    /// <summary>Records that a user has sent units in response to the post.</summary>
    public void RecordSentUnits(Post post, long giver)
    {
        post.Givers[giver] = post.Givers.GetValueOrDefault(giver) + 1;
        server.Save<BoardBook>();
        NotifyCastleCapacity(post);
    }

    public TweetMessage CreateMessage(Post post, long reader)
    {
        var author = server.Accounts.Find(post.Author)!;
        var (name, leader) = (author.Player.Name, author.Player.LeaderCard?.Type ?? Master<CardType>.Get(Player.INITIAL_CARD_ID));
        var message = post.Type switch
        {
            TweetType.Reinforcement => new ReinfTweetMessage(post.Author, name, leader, post.Givers.GetValueOrDefault(reader))
            {
                CurrentCost = GetCastleCapacity(post).Taken, MaxCost = GetCastleCapacity(post).All,
            },
            TweetType.ShareReplay => AddBattleToMessage(post, new ShareReplayTweetMessage(post.Author, name, leader)),
            _ => new TweetMessage(post.Author, name, leader),
        };
        (message.Id, message.Message, message.TweetType, message.CreatedDate) = (post.Id, post.Text, post.Type, post.Date);
        (message.TargetUserId, message.TargetUserName) = (post.Target, server.Accounts.Find(post.Target)?.Player.Name);
        (message.TimeLineOwnerIds, message.IsRead) = ([.. post.Owners], post.Author == reader || post.Readers.Contains(reader));
        return message;
    }

    private ShareReplayTweetMessage AddBattleToMessage(Post post, ShareReplayTweetMessage message)
    {
        if (server.GetState<BattleBook>().Find(post.Battle) is not { } battle)
            return message;
        message.HistoryType = battle.Attacker == post.Author ? BattleHistoryType.ATTACK : BattleHistoryType.DEFENCE;
        var summary = battle.Describe(server.Accounts, message.HistoryType);
        (message.BattleTargetName, message.StarCount, message.BreakPercent) = (summary.OwnerName, summary.Stars, summary.BreakPercent);
        (message.Kind, message.GetTrophy) = (summary.Kind, summary.AttackPoint);
        (message.ReplayId, message.ReplayVersion) = (summary.ReplayId, summary.ReplayVersion);
        (message.BuildVersionAndroid, message.BuildVersionIOS) = (summary.BuildVersionAndroid, summary.BuildVersionIOS);
        return message;
    }

    private void NotifyCastleCapacity(Post post)
    {
        var (taken, all) = GetCastleCapacity(post);
        foreach (var reader in GetAccountsToNotify(post))
            reader.Session!.Notify(new UpdateReinfCastleCostsNotify { TweetMessageId = post.Id, TargetCost = taken, TargetMaxCost = all });
    }

    /// <summary>
    /// Returns how much of the author's reinforcement castle is taken by units, and its whole capacity. Both are 0 if he has no such castle.
    /// </summary>
    private (int Taken, int All) GetCastleCapacity(Post post)
        => server.Accounts.Find(post.Author)!.Player.Field.GetAnyMapElement<ReinforcementCastle>() is { } castle ? (castle.TotalCost, castle.MaxCapacity) : (0, 0);

    private IEnumerable<Post> GetPublicPosts(long a, long b) => Book.Posts.Where(post => post.Target == TweetMessage.TARGET_ALL && (post.Author == a || post.Author == b));

    private IEnumerable<Account> GetAccountsToNotify(Post post) => server.Accounts.All.Where(account => account.Session is { } session
        && (post.Owners.Contains(account.Id) || session.WatchedBoardOwnerIds.Overlaps(post.Owners)));
}
