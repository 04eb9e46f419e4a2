namespace Tovari.Server;

/// <summary>The users and posts that <see cref="SimulatedFriends"/> has already handled.</summary>
public sealed class NeighbourBook
{
    /// <summary>Ids of users who have received a welcome letter.</summary>
    public HashSet<long> Welcomed { get; set; } = [];

    /// <summary>Ids of users whose simulated friend has posted a request for units.</summary>
    public HashSet<long> Asked { get; set; } = [];

    /// <summary>Id of the last post that simulated players have read, whether they answered it or not.</summary>
    public long LastPost { get; set; }
}

/// <summary>
/// Lets simulated players send friend requests and ask for units. They also accept friend requests, answer posts and send units, each after at
/// least two seconds.
/// </summary>
internal sealed class SimulatedFriends(GameServer server)
{
    private static readonly TimeSpan ReactionDelay = TimeSpan.FromSeconds(2);

    /// <summary>Answers to posts: a stamp is answered with the text, a text or a shared replay with the stamp.</summary>
    private static readonly (int Stamp, string Text)[] Answers = [(1, "よろしくね！"), (6, "いいね！"), (7, "がんばろう！"), (2, "ありがとう！")];

    private NeighbourBook Book => server.GetState<NeighbourBook>();

    private Friendships Friendships => new(server);

    private Boards Boards => new(server);

    public void Update()
    {
        foreach (var account in server.Accounts.All.Where(static account => account is { IsSimulated: false, Session.IsClientListening: true }).ToList())
        {
            if (Book.Welcomed.Add(account.Id))
                Welcome(account);
            if (Friendships.GetFriendIds(account.Id).Select(server.Accounts.Find).FirstOrDefault(static friend => friend!.IsSimulated) is { } friend && Book.Asked.Add(account.Id))
                Boards.Add(friend, "援軍をお願いします！", TweetType.Reinforcement, TweetMessage.TARGET_ALL);
        }
        AcceptFriends();
        foreach (var post in Boards.Posts.Where(post => post.Id > Book.LastPost && HasReactionDelayPassed(post.Date)).ToList())
        {
            Book.LastPost = post.Id;
            Answer(post);
        }
        server.Save<NeighbourBook>();
    }

    private static bool HasReactionDelayPassed(DateTime since) => TimeService.UtcNow - since >= ReactionDelay;

    private void Welcome(Account account)
    {
        var gift = ItemSet.CreateByFreeGems(50);
        gift.AddResource(ResourcePlatformType.ANY, ResourceType.Wheat, 300, 0, 0);
        new Letters(server).Send(account, "ようこそ！", "街づくりを始めてくれてありがとう。\n旅立ちのお祝いを贈ります。", gift);
        if (server.Accounts.All.FirstOrDefault(static other => other.IsSimulated) is { } neighbour)
            Friendships.SendRequest(neighbour, account);
    }

    private void AcceptFriends()
    {
        foreach (var request in server.GetState<FriendBook>().Requests.ToList())
        {
            if (HasReactionDelayPassed(request.Date) && server.Accounts.Find(request.To) is { IsSimulated: true } receiver)
                Friendships.Accept(server.Accounts.Find(request.From)!, receiver);
        }
    }

    /// <summary>
    /// Answers a real player's post. Of several simulated friends, the one with the lowest id answers, so that the result doesn't depend on the
    /// order of the friendships.
    /// </summary>
    private void Answer(Post post)
    {
        if (server.Accounts.Find(post.Author) is not { IsSimulated: false } author
            || post.Owners.Order().Select(server.Accounts.Find).FirstOrDefault(static owner => owner is { IsSimulated: true }) is not { } friend)
            return;
        if (post.Type == TweetType.Reinforcement)
        {
            Send(friend, author, post);
            return;
        }
        var (stamp, text) = Answers[(int)(post.Id % Answers.Length)];
        if (post.Type == TweetType.Stamp)
            Boards.Add(friend, text, TweetType.Default, author.Id);
        else
            Boards.Add(friend, stamp.ToString(), TweetType.Stamp, author.Id);
    }

    private void Send(Account friend, Account author, Post post)
    {
        if (author.Player.Field.GetAnyMapElement<ReinforcementCastle>() is not { } castle || friend.Player.LeaderCard is not { } card)
            return;
        var count = card.CalcReinforcementUnitCount(castle.MaxCapacity - castle.TotalCost);
        if (count == 0)
            return;
        new Reinforcements(server).SendUnits(friend, author, card, count);
        Boards.RecordSentUnits(post, friend.Id);
    }
}
