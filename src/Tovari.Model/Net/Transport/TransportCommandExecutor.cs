namespace Tovari;

/// <summary>A session with the server. Each request has a future, which is complete when the response has arrived.</summary>
public abstract partial class TransportCommandExecutor : CommandExecutor
{
    private volatile bool isDisconnection;

    /// <summary>Raised on the receiving thread after each response, with the server's time and the future of the request.</summary>
    public event Action<DateTime, IFuture> ReceivedObservers = static (_, _) => { };

    /// <summary>Whether the session is closed or lost. It can't be opened again.</summary>
    public bool IsDisconnection
    {
        get => isDisconnection;
        protected set => isDisconnection = value;
    }

    /// <summary>A string that distinguishes this connection from the player's others; null or empty if there is none.</summary>
    public virtual string? EncryptionHash => null;

    /// <summary>Runs the connection's timers, and detects when it is lost.</summary>
    public virtual void Update(DateTime utcNow)
    {
    }

    /// <summary>Closes the session. By default, the futures of requests without a response stay incomplete.</summary>
    public virtual void Close() => IsDisconnection = true;

    public IFunctionFuture<T> Execute<T, U>(FunctionCommand<T, U> command) => Execute(new FunctionTransportFuture<T, U>(command), command);

    /// <summary>Sends the command. Its response completes the given future.</summary>
    public IFunctionFuture<T> Execute<T, U>(FunctionTransportFuture<T, U> future, FunctionCommand<T, U> command)
    {
        if (command.CommandTime == default)
            command.CommandTime = TimeService.UtcNow;
        return PostFuture(future);
    }

    /// <summary>Serializes the request immediately, so that later changes to it don't reach the server.</summary>
    public F PostFuture<F>(F future) where F : TransportFuture
    {
        Enqueue(future, SerializeUtils.GetByteArray(future.Request));
        return future;
    }

    protected abstract void Enqueue(TransportFuture future, byte[] request);

    protected void RaiseReceived(DateTime serverTime, IFuture future) => ReceivedObservers(serverTime, future);
}
