namespace Tovari.Server;

/// <summary>The letters that the server has sent to users.</summary>
public sealed class LetterBook
{
    /// <summary>The last id of a letter or friend request. Both are numbered together.</summary>
    public long LastId { get; set; }

    public List<Letter> All { get; set; } = [];
}

public sealed class Letter
{
    public long Id { get; set; }

    public long To { get; set; }

    public DateTime Date { get; set; }

    public string Title { get; set; } = "";

    public string Body { get; set; } = "";

    /// <summary>The serialized items that the user hasn't taken yet; null for a letter without items.</summary>
    public byte[]? Items { get; set; }
}

/// <summary>Sends letters, and gives users the items in them.</summary>
internal sealed class Letters(GameServer server)
{
    private LetterBook Book => server.GetState<LetterBook>();

    public static DirectMessage CreateMessage(FriendRequest request, Account from)
        => new FriendRequestMessage(request.Id, from.Id, from.Player.Name, from.Player.LeaderCard?.Type) { CreateDate = request.Date };

    public long CreateId()
    {
        Book.LastId++;
        server.Save<LetterBook>();
        return Book.LastId;
    }

    public IEnumerable<DirectMessage> GetLetters(long userId) => Book.All.Where(letter => letter.To == userId).Select(CreateMessage);

    public void Send(Account to, string title, string body, ItemSet? items = null)
    {
        var letter = new Letter
        {
            Id = CreateId(), To = to.Id, Date = TimeService.UtcNow, Title = title, Body = body, Items = items == null ? null : SerializeUtils.GetByteArray(items),
        };
        Book.All.Add(letter);
        server.Save<LetterBook>();
        to.Session?.Notify(new AddDirectMessageNotify { DirectMessage = CreateMessage(letter) });
    }

    /// <summary>Gives the user the items. If he has no space for some of them, these are sent to him in a letter.</summary>
    /// <param name="title">Title of that letter.</param>
    public void GiveOrSend(Account account, ItemSet items, ResourceChangeReason reason, string title)
    {
        var rest = items.Clone(true);
        // Afterwards, the copy contains only the items for which the user has no space.
        rest.Give(account.Player, reason);
        SendRemainder(account, rest, title);
    }

    /// <summary>Gives the user the rewards of a battle. If he has no space for some of them, these are sent to him in a letter.</summary>
    /// <param name="player">The record that receives the rewards: the copy of the user's record with which the battle was simulated.</param>
    public void GiveOrSend(Account account, Player player, IEnumerable<BattleRewardSet> rewards)
    {
        var rest = ItemSet.CreateEmpty();
        foreach (var (reward, _) in rewards)
        {
            var before = GetOwnedAmount(player, reward);
            // The same method as on the client, so that both records stay equal.
            if (reward.TryAddToPlayer(player, ResourceChangeReason.UNKNOWN))
                continue;
            if (reward is Card card)
                rest.AddCard(card.Type.Id, card.Exp, card.LimitBreakCount, null, 1);
            else if (reward is RewardResource resource)
                rest.AddResource(ResourcePlatformType.ANY, resource.ResourceType, resource.Number - (GetOwnedAmount(player, reward) - before), 0, 0);
        }
        SendRemainder(account, rest, "戦いの報酬");
    }

    /// <summary>Gives the user the items of a letter. Those for which he has no space stay in it.</summary>
    public void ClaimItems(Account account, long letterId)
    {
        if (Book.All.Find(letter => letter.Id == letterId && letter.To == account.Id) is not { Items: { } bytes } letter)
            throw new VokCommonException("この便りには受け取れるものがありません。");
        var items = SerializeUtils.GetObject<ItemSet>(bytes)!;
        if (items.IsEmpty())
            throw new VokCommonException("既に受け取っています。");
        items.Give(account.Player, false, ResourceChangeReason.UNKNOWN);
        letter.Items = SerializeUtils.GetByteArray(items);
        server.Save<LetterBook>();
        server.Accounts.Save(account);
    }

    private void SendRemainder(Account account, ItemSet rest, string title)
    {
        if (!rest.IsEmpty())
            Send(account, title, "持ちきれなかった分をお届けします。\n空きができたら、受け取ってください。", rest.Clone(true));
    }

    private static int GetOwnedAmount(Player player, IBattleRewardElement reward)
        => reward is RewardResource resource ? player.Resources.GetResourceByType(resource.ResourceType)?.Amount ?? 0 : 0;

    private static DirectMessage CreateMessage(Letter letter)
        => new SupportMessage(letter.Id, -1, "", null, letter.Title, letter.Body, letter.Body, letter.Items == null ? null : SerializeUtils.GetObject<ItemSet>(letter.Items))
        {
            CreateDate = letter.Date,
        };
}
