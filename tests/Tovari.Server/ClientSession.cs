namespace Tovari.Server;

/// <summary>A client's connection. Its requests are answered in the order of their arrival.</summary>
/// <param name="sendAnswer">Sends an answer: the serialized result and the serialized server time.</param>
public sealed class ClientSession(GameServer server, Action<byte[], byte[]> sendAnswer)
{
    private readonly Dictionary<long, object> handlersByServiceId = [];

    /// <summary>Requests that wait: one that needs the result of another thread, and all later ones.</summary>
    private readonly Queue<byte[]> queue = [];
    private long nextServiceId = ServiceIds.DYNAMIC_BASE;

    /// <summary>Sends a notification to the client; null until the client has opened its connection for notifications.</summary>
    private Action<byte[]>? sendNotification;

    private Action? actionsWhenClientListens;

    public GameServer Server { get; } = server;

    /// <summary>Distinguishes this connection from others of the same user. Empty if the client runs in the server's process.</summary>
    public string ConnectionHash { get; init; } = "";

    /// <summary>The credential of the login. The client needs it again to open the connection for notifications.</summary>
    public string? Credential { get; set; }

    /// <summary>Ids of other users whose message boards the client shows.</summary>
    public HashSet<long> WatchedBoardOwnerIds { get; } = [];

    public bool IsClientListening => sendNotification != null;

    /// <summary>Null before the login and after the logout.</summary>
    public Account? Account { get; private set; }

    /// <summary>Logs the account in on this connection, and ends its session on any other connection.</summary>
    public void LogIn(Account account)
    {
        account.Session?.Notify(new DisconnectionNotify { Hash = account.Session.ConnectionHash });
        account.Session?.LogOut();
        (Account, account.Session, account.WaitingSession) = (account, this, null);
        account.LastAccess = TimeService.UtcNow;
    }

    /// <summary>Notifies the client when the attack on the user's town has ended, because it can't log in until then.</summary>
    public void NotifyWhenLoginIsPossible(Account account) => account.WaitingSession = this;

    public void LogOut()
    {
        if (Account is not { } account || account.Session != this)
            return;
        (account.Session, account.LastAccess) = (null, TimeService.UtcNow);
        Server.ChangePlayer(account, _ =>
        {
            foreach (var handler in handlersByServiceId.Values.Cast<ServiceHandler>())
                handler.Close();
        });
        Account = null;
        handlersByServiceId.Clear();
    }

    public void StartNotifications(Action<byte[]> send)
    {
        sendNotification = send;
        if (actionsWhenClientListens != null)
            Server.Post(actionsWhenClientListens);
        actionsWhenClientListens = null;
    }

    /// <summary>Runs the action as soon as the client has opened its connection for notifications; immediately if it has done so already.</summary>
    public void RunWhenClientListens(Action action)
    {
        if (IsClientListening)
            action();
        else
            actionsWhenClientListens += action;
    }

    public void Notify(object notice)
    {
        var bytes = SerializeUtils.GetByteArray(notice);
        RunWhenClientListens(() => sendNotification!(bytes));
    }

    /// <summary>Creates a handler for the service and returns the executor through which the client calls it.</summary>
    public ServiceExecutor OpenService(Type service, ServiceExecutor executor)
    {
        var id = nextServiceId++;
        handlersByServiceId.Add(id, ServiceHandlers.Create(service, this));
        executor.Initialize(id);
        return executor;
    }

    /// <summary>Answers each request, even an invalid one: the client matches answers to requests by their order.</summary>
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
            Server.LogError(error);
            // The request may have changed a part of the record before it failed.
            if (Account != null)
                Server.Accounts.Restore(Account);
            // Only a VokException is meant for clients. Other errors are replaced by a general message.
            result = SerializeUtils.GetByteArray(error is VokException ? error : new VokServiceException("サーバーで問題が発生しました。"));
        }
        Server.Commit();
        sendAnswer(result, SerializeUtils.GetByteArray(SerializeUtils.DateTimeToString(TimeService.UtcNow)));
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
            throw new VokServiceException("The request isn't a command");
        var handler = command.ServiceId switch
        {
            ServiceIds.SERVER => ServiceHandlers.Create(typeof(ServerService), this),
            ServiceIds.DISPATCH => ServiceHandlers.Create(typeof(DispatchService), this),
            var id => handlersByServiceId.GetValueOrDefault(id) ?? throw new VokServiceException($"The session hasn't opened the service {id}, which {command.GetType().Name} calls"),
        };
        SessionState.Use(Account?.ModelSession ?? Server.ModelSession);
        try
        {
            // Use the client's time for the command, unless it is too far from the server's time.
            var time = TimeService.IsTimeReasonable(command.CommandTime) ? command.CommandTime : TimeService.UtcNow;
            // A player command has its own time, which its handler checks.
            if (command is not PlayerExecuteCommand)
                Account?.CommandTimes.Check(time, TimeService.UtcNow);
            TimeService.CommandTime = time;
            return command.ExecuteObjectVersion(handler);
        }
        finally
        {
            TimeService.CommandTime = default;
            SessionState.Use(Server.ModelSession);
        }
    }
}

/// <summary>Thrown by a handler that needs the result of another thread. The request is handled again when that work is done.</summary>
public sealed class AnswerLaterException(Task work) : Exception
{
    public Task Work { get; } = work;
}
