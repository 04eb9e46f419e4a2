namespace Tovari;

/// <summary>A session with the server. What it is asked waits in its queue; the answers complete the futures.</summary>
public abstract partial class TransportCommandExecutor : CommandExecutor
{
    private volatile bool isDisconnection;

    /// <summary>Told the server's time with every answer, on the thread on which that came.</summary>
    public event Action<DateTime, IFuture> ReceivedObservers = static (_, _) => { };

    /// <summary>The session is closed or lost, for good: whoever wants to go on opens a new one.</summary>
    public bool IsDisconnection
    {
        get => isDisconnection;
        protected set => isDisconnection = value;
    }

    /// <summary>Tells this connection from the player's others. Null when it has no such mark.</summary>
    public virtual string? EncryptionHash => null;

    /// <summary>Runs the timers of the connection, and notices when it is lost.</summary>
    public virtual void Update(DateTime utcNow)
    {
    }

    /// <summary>What is still unanswered stays so.</summary>
    public virtual void Close() => IsDisconnection = true;

    public IFunctionFuture<T> Execute<T, U>(FunctionCommand<T, U> command) => Execute(new FunctionTransportFuture<T, U>(command), command);

    /// <summary>Sends a future that was handed out before its service was known.</summary>
    public IFunctionFuture<T> Execute<T, U>(FunctionTransportFuture<T, U> future, FunctionCommand<T, U> command)
    {
        if (command.CommandTime == default)
            command.CommandTime = TimeService.UtcNow;
        return PostFuture(future);
    }

    /// <summary>Takes down the request as it is now: later changes don't reach the server.</summary>
    public F PostFuture<F>(F future) where F : TransportFuture
    {
        Enqueue(future, SerializeUtils.GetByteArray(future.Request));
        return future;
    }

    protected abstract void Enqueue(TransportFuture future, byte[] request);

    protected void TellReceived(DateTime serverTime, IFuture future) => ReceivedObservers(serverTime, future);
}
