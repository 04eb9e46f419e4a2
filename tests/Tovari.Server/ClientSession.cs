namespace Tovari.Server;

/// <summary>One connection. Its requests come and are answered in one order, on the server's thread.</summary>
/// <param name="answer">Sends the two objects of an answer, each as the bytes of a serialized object.</param>
public sealed class ClientSession(GameServer server, Action<byte[], byte[]> answer)
{
    private readonly Dictionary<long, object> desks = [];

    /// <summary>Requests behind one whose answer takes longer, and that one itself.</summary>
    private readonly Queue<byte[]> queue = [];
    private long nextServiceId = ServiceIds.DYNAMIC_BASE;

    /// <summary>Takes what the server says by itself. Null until the client listens.</summary>
    private Action<byte[]>? notices;

    private Action? listened;

    public GameServer Server { get; } = server;

    /// <summary>Marks the connection among the user's others.</summary>
    public string Mark { get; init; } = "";

    /// <summary>What the client has shown at its login. The line for notices opens with it.</summary>
    public string? Credential { get; set; }

    /// <summary>Whose boards the client shows beside the user's own.</summary>
    public HashSet<long> WatchedBoards { get; } = [];

    public bool IsListening => notices != null;

    /// <summary>Null until the login.</summary>
    public Account? Account { get; private set; }

    /// <summary>From now on the connection plays as that user. His former one ends: it may be a lost one that doesn't know it.</summary>
    public void Enter(Account account)
    {
        account.Session?.Tell(new DisconnectionNotify { Hash = account.Session.Mark });
        account.Session?.Leave();
        (Account, account.Session, account.Waiting) = (account, this, null);
        account.LastAccess = TimeService.UtcNow;
    }

    /// <summary>The user must wait before he may enter.</summary>
    public void Wait(Account account) => account.Waiting = this;

    public void Leave()
    {
        if (Account is not { } account || account.Session != this)
            return;
        (account.Session, account.LastAccess) = (null, TimeService.UtcNow);
        Server.Act(account, _ =>
        {
            foreach (var desk in desks.Values.Cast<Desk>())
                desk.Close();
        });
        Account = null;
        desks.Clear();
    }

    public void Listen(Action<byte[]> send)
    {
        notices = send;
        if (listened != null)
            Server.Post(listened);
        listened = null;
    }

    /// <summary>Nothing may be lost: the line for notices opens beside the first requests, now sooner, now later.</summary>
    public void WhenListening(Action action)
    {
        if (IsListening)
            action();
        else
            listened += action;
    }

    public void Tell(object notice)
    {
        var bytes = SerializeUtils.GetByteArray(notice);
        WhenListening(() => notices!(bytes));
    }

    /// <summary>Opens a desk for the client and gives the executor that leads to it.</summary>
    public ServiceExecutor Open(Type service, ServiceExecutor executor)
    {
        var id = nextServiceId++;
        desks.Add(id, Desks.Create(service, this));
        executor.Initialize(id);
        return executor;
    }

    /// <summary>Whatever came, there is an answer: silence would give all later ones to the wrong requests.</summary>
    internal void Handle(byte[] request)
    {
        if (queue.Count > 0)
        {
            queue.Enqueue(request);
            return;
        }
        byte[] result;
        try
        {
            result = SerializeUtils.GetByteArray(Execute(request));
        }
        catch (AnswerLaterException later)
        {
            queue.Enqueue(request);
            later.Work.ContinueWith(_ => Server.Post(HandleQueue), TaskScheduler.Default);
            return;
        }
        catch (Exception error)
        {
            Server.Note(error);
            // What failed half-way has changed the record for some part.
            if (Account != null)
                Server.Accounts.Restore(Account);
            // Clients show common errors to their players and go on. Of others they needn't know more than that there was one.
            result = SerializeUtils.GetByteArray(error is VokException ? error : new VokServiceException("サーバーで問題が発生しました。"));
        }
        Server.Commit();
        answer(result, SerializeUtils.GetByteArray(SerializeUtils.DateTimeToString(TimeService.UtcNow)));
    }

    private void HandleQueue()
    {
        var requests = queue.ToArray();
        queue.Clear();
        foreach (var request in requests)
            Handle(request);
    }

    private object? Execute(byte[] request)
    {
        if (SerializeUtils.GetObjectInternal(request) is not ServiceFunctionCommand command)
            throw new VokServiceException("Not a command");
        var desk = command.ServiceId switch
        {
            ServiceIds.SERVER => Desks.Create(typeof(ServerService), this),
            ServiceIds.DISPATCH => Desks.Create(typeof(DispatchService), this),
            var id => desks.GetValueOrDefault(id) ?? throw new VokServiceException("Not your service"),
        };
        SessionState.Use(Account?.Game ?? Server.Game);
        try
        {
            // The client's rules ran at that time. One that is far off was not now, whatever he says.
            var time = TimeService.IsTimeReasonable(command.CommandTime) ? command.CommandTime : TimeService.UtcNow;
            // A player's order has a time of its own.
            if (command is not PlayerExecuteCommand)
                Account?.OrderTimes.Check(time, TimeService.UtcNow);
            TimeService.CommandTime = time;
            return command.ExecuteObjectVersion(desk);
        }
        finally
        {
            TimeService.CommandTime = default;
            SessionState.Use(Server.Game);
        }
    }
}

/// <summary>A desk throws it when other threads must finish something first. Then it is asked once more, as if nothing had been.</summary>
public sealed class AnswerLaterException(Task work) : Exception
{
    public Task Work { get; } = work;
}
