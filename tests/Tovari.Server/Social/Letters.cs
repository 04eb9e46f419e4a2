namespace Tovari.Server;

/// <summary>What the makers have written to each user.</summary>
public sealed class LetterBook
{
    /// <summary>Requests for friendship are letters too, and take their numbers from here.</summary>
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

    /// <summary>What lies in it and wasn't taken yet, as it travels. Null without anything.</summary>
    public byte[]? Items { get; set; }
}

/// <summary>Writes letters and hands out what lies in them.</summary>
internal sealed class Letters(GameServer server)
{
    private LetterBook Book => server.State<LetterBook>();

    public static DirectMessage Write(FriendRequest request, Account from)
        => new FriendRequestMessage(request.Id, from.Id, from.Player.Name, from.Player.LeaderCard?.Type) { CreateDate = request.Date };

    public long NextId()
    {
        Book.LastId++;
        server.Save<LetterBook>();
        return Book.LastId;
    }

    public IEnumerable<DirectMessage> To(long userId) => Book.All.Where(letter => letter.To == userId).Select(Write);

    public void Send(Account to, string title, string body, ItemSet? items = null)
    {
        var letter = new Letter
        {
            Id = NextId(), To = to.Id, Date = TimeService.UtcNow, Title = title, Body = body, Items = items == null ? null : SerializeUtils.GetByteArray(items),
        };
        Book.All.Add(letter);
        server.Save<LetterBook>();
        to.Session?.Tell(new AddDirectMessageNotify { DirectMessage = Write(letter) });
    }

    /// <summary>Gives the user what finds room. The rest stays in the letter.</summary>
    public void Receive(Account account, long letterId)
    {
        if (Book.All.Find(letter => letter.Id == letterId && letter.To == account.Id) is not { Items: { } bytes } letter)
            throw new VokCommonException("この便りには受け取れるものがありません。", true);
        var items = SerializeUtils.GetObject<ItemSet>(bytes)!;
        if (items.IsEmpty())
            throw new VokCommonException("既に受け取っています。", true);
        items.Give(account.Player, false, ResourceChangeReason.UNKNOWN, "", -1);
        letter.Items = SerializeUtils.GetByteArray(items);
        server.Save<LetterBook>();
        server.Accounts.Save(account);
    }

    private static DirectMessage Write(Letter letter)
        => new SupportMessage(letter.Id, -1, "", null, letter.Title, letter.Body, letter.Body, letter.Items == null ? null : SerializeUtils.GetObject<ItemSet>(letter.Items))
        {
            CreateDate = letter.Date,
        };
}
