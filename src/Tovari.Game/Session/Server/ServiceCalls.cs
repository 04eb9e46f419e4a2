using System.Collections;
using System.Diagnostics;

namespace Tovari;

/// <summary>The ways to the server's services, and the requests that wait for an answer.</summary>
internal sealed class ServiceCalls(GameLogicComponent session)
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(90);

    /// <summary>Null for a service whose executor has been asked for.</summary>
    private readonly Dictionary<Type, ServiceExecutor?> executors = [];

    /// <summary>The last one for each service: those who wait for it learn here that it was refused.</summary>
    private readonly Dictionary<Type, IFuture> executorRequests = [];

    private readonly List<(IFuture Future, TimeSpan Deadline, Action Action)> pending = [];

    /// <summary>Never jumps, as the device's clock does when somebody sets it or summer begins.</summary>
    private readonly Stopwatch clock = Stopwatch.StartNew();

    private TimeSpan lastHeard;

    public bool IsConnected => executors.Count > 0;

    /// <summary>The server forgets whoever is silent for long.</summary>
    public TimeSpan PingInterval { get; init; } = TimeSpan.FromMinutes(10);

    /// <summary>Those for which the player waits.</summary>
    public IEnumerable<IFuture> Awaited => pending.Where(static request => request.Deadline != TimeSpan.MaxValue).Select(static request => request.Future);

    /// <summary>What was answered. A server that has nothing to list may say so with nothing.</summary>
    public static T GetResult<T>(IFunctionFuture<T> answer)
    {
        if (answer.Result is { } result)
            return result;
        if (typeof(T).GetElementType() is { } element)
            return (T)(object)Array.CreateInstance(element, 0);
        return typeof(T).IsAssignableTo(typeof(ICollection)) ? Activator.CreateInstance<T>() : default!;
    }

    /// <summary>False once the answer was acted on, or the connection is closed on which it would have come.</summary>
    public bool IsExpected(IFuture future) => pending.Exists(request => request.Future == future);

    /// <summary>Each connection has executors of its own, and nobody answers what the last one was asked.</summary>
    public void Disconnect()
    {
        executors.Clear();
        executorRequests.Clear();
        pending.Clear();
    }

    public void Connect(TransportCommandExecutor transport)
    {
        Disconnect();
        Add(new DispatchServiceExecutor(transport));
        Add(new ServerServiceExecutor(transport));
    }

    /// <summary>The login brings the one of the player's service, which gives all others.</summary>
    public void Add<SERVICE>(ServiceExecutor<SERVICE> executor) => executors[typeof(SERVICE)] = executor;

    /// <summary>Without a connection nobody answers: the session ends, and what closes with it may still ask.</summary>
    public IFunctionFuture<T> ExecuteKnown<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command) =>
        executors.GetValueOrDefault(typeof(SERVICE)) is ServiceExecutor<SERVICE> executor ? executor.Execute(command)
            : !IsConnected ? new FunctionTransportFuture<T, SERVICE>(command)
            : throw new InvalidOperationException($"{command} came before there was a {typeof(SERVICE).Name}");

    /// <summary>
    /// Sends the command now, or as soon as the way to its service is known. When the server doesn't tell the way, the
    /// command fails as that request did, and the next one asks again.
    /// </summary>
    public IFunctionFuture<T> Execute<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command)
    {
        if (!IsConnected)
            return ExecuteKnown(command);
        if (GetOrTryCache<SERVICE>(null) is { } known)
            return known.Execute(command);
        var future = new FunctionTransportFuture<T, SERVICE>(command);
        session.StartCoroutine(SessionWaits.Until(
            () => GetRefusal(typeof(SERVICE)) != null || GetOrTryCache<SERVICE>(null) != null,
            () =>
            {
                if (GetRefusal(typeof(SERVICE)) is { } refusal)
                    future.Exception = refusal;
                else
                    GetOrTryCache<SERVICE>(null)!.Execute(future);
            }));
        return future;
    }

    /// <param name="cachedCallback">Runs when the executor comes; at once when it has been asked for before.</param>
    public ServiceExecutor<SERVICE>? GetOrTryCache<SERVICE>(Action? cachedCallback)
    {
        if (executors.TryGetValue(typeof(SERVICE), out var known))
        {
            cachedCallback?.Invoke();
            return (ServiceExecutor<SERVICE>?)known;
        }
        if (!IsConnected)
            return null;
        executors[typeof(SERVICE)] = null;
        var answer = ExecuteKnown(new GetServiceExecutorCommand<ServiceExecutor<SERVICE>>());
        executorRequests[typeof(SERVICE)] = answer;
        Observe(answer, () =>
        {
            if (answer.Exception == null)
                executors[typeof(SERVICE)] = answer.Result;
            else
                executors.Remove(typeof(SERVICE));
            cachedCallback?.Invoke();
        });
        return null;
    }

    /// <summary>For an answer that nobody waits for: it may come as late as it likes.</summary>
    public void Observe(IFuture future, Action action) => pending.Add((future, TimeSpan.MaxValue, action));

    /// <param name="waited">How long the player has waited already. After some time the connection counts as lost.</param>
    public void Observe(IFuture future, Action action, TimeSpan waited) => pending.Add((future, clock.Elapsed + Timeout - waited, action));

    /// <summary>Acts on every answer that has come, good or bad. An action may ask for more.</summary>
    public void Update()
    {
        var now = clock.Elapsed;
        while (pending.FindIndex(request => request.Future.IsDone || now > request.Deadline) is >= 0 and var index)
        {
            var (future, deadline, action) = pending[index];
            // Without a connection all requests fail, which is one piece of news and not many.
            if (now > deadline || future.Exception != null && session.IsDisconnection(false))
            {
                session.CreateDisconnectionDialog();
                return;
            }
            pending.RemoveAt(index);
            lastHeard = now;
            Finish(future, action);
        }
    }

    public void KeepAlive()
    {
        if (clock.Elapsed - lastHeard < PingInterval)
            return;
        lastHeard = clock.Elapsed;
        Observe(ExecuteKnown(new PingCommand()), static () => { });
    }

    private Exception? GetRefusal(Type service) => executorRequests.GetValueOrDefault(service)?.Exception;

    private void Finish(IFuture future, Action action)
    {
        var error = future.Exception;
        try
        {
            // What the action changes in the player's record, the server has changed at that time.
            if (future is TransportCommandExecutor.TransportFuture { Command: ServiceFunctionCommand { CommandTime: var time } } && time != default)
                TimeService.RunAt(time, action);
            else
                action();
        }
        catch (Exception thrown)
        {
            LogService.LogWarning($"Exception at GameLogicComponent::UpdateNetwork: {thrown}\nIFuture: {future}");
            error = thrown;
        }
        // The action has ended the session, and said why.
        if (session.IsVisibledRestartDialog)
            return;
        if (future.Exception is { } failure and (VokCommonException or not VokException))
            session.ShowRequestError(failure);
        else if (error != null)
            session.ShowUnexpectedError(error);
    }
}
