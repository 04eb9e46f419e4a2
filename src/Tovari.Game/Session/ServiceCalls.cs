namespace Tovari;

/// <summary>The ways to the server's services, and the requests that wait for an answer.</summary>
internal sealed class ServiceCalls(GameLogicComponent session)
{
    /// <summary>Null for a service whose executor has been asked for.</summary>
    private readonly Dictionary<Type, ServiceExecutor?> executors = [];

    private readonly List<(IFuture Future, Action Action)> pending = [];

    public bool IsConnected => executors.Count > 0;

    /// <summary>Each connection has executors of its own, and nobody answers what the last one was asked.</summary>
    public void Connect(TransportCommandExecutor transport)
    {
        executors.Clear();
        pending.Clear();
        Add(new DispatchServiceExecutor(transport));
        Add(new ServerServiceExecutor(transport));
    }

    /// <summary>The login brings the one of the player's service, which gives all others.</summary>
    public void Add<SERVICE>(ServiceExecutor<SERVICE> executor) => executors[typeof(SERVICE)] = executor;

    public IFunctionFuture<T> ExecuteKnown<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command) =>
        executors.GetValueOrDefault(typeof(SERVICE)) is ServiceExecutor<SERVICE> executor
            ? executor.Execute(command)
            : throw new InvalidOperationException($"{command} came before there was a {typeof(SERVICE).Name}");

    /// <summary>Sends the command now, or as soon as the way to its service is known.</summary>
    public IFunctionFuture<T> Execute<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command)
    {
        if (GetOrTryCache<SERVICE>(null) is { } known)
            return known.Execute(command);
        var future = new FunctionTransportFuture<T, SERVICE>(command);
        session.StartCoroutine(SessionWaits.Until(
            () => GetOrTryCache<SERVICE>(null) != null, () => GetOrTryCache<SERVICE>(null)!.Execute(future)));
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
        executors[typeof(SERVICE)] = null;
        var answer = ExecuteKnown(new GetServiceExecutorCommand<ServiceExecutor<SERVICE>>());
        Observe(answer, () =>
        {
            executors[typeof(SERVICE)] = answer.Result;
            cachedCallback?.Invoke();
        });
        return null;
    }

    public void Observe(IFuture future, Action action) => pending.Add((future, action));

    /// <summary>Acts on every answer that has come, good or bad. An action may ask for more.</summary>
    public void Update()
    {
        while (pending.FindIndex(static request => request.Future.IsDone) is >= 0 and var index)
        {
            var (future, action) = pending[index];
            pending.RemoveAt(index);
            try
            {
                action();
            }
            catch (Exception error)
            {
                LogService.LogWarning($"Exception at GameLogicComponent::UpdateNetwork: {error}\nIFuture: {future}");
            }
        }
    }
}
