namespace Tovari;

/// <summary>A session with the server. Requests wait in its queue, and the responses complete their futures.</summary>
public abstract partial class TransportCommandExecutor : CommandExecutor
{
    private volatile bool isDisconnection;

    /// <summary>Raised for every response with the server's time, on the thread that has received it.</summary>
    public event Action<DateTime, IFuture> ReceivedObservers = static (_, _) => { };

    /// <summary>Whether the session is closed or lost. It can't be opened again.</summary>
    public bool IsDisconnection
    {
        get => isDisconnection;
        protected set => isDisconnection = value;
    }

    /// <summary>A string that distinguishes this connection from the player's others; null if there is none.</summary>
    public virtual string? EncryptionHash => null;

    /// <summary>Runs the connection's timers, and detects when it is lost.</summary>
    public virtual void Update(DateTime utcNow)
    {
    }

    /// <summary>By default, requests without a response stay incomplete.</summary>
    public virtual void Close() => IsDisconnection = true;

    public IFunctionFuture<T> Execute<T, U>(FunctionCommand<T, U> command) => Execute(new FunctionTransportFuture<T, U>(command), command);

    /// <summary>Sends the command of a future that was created before its service was known.</summary>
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
