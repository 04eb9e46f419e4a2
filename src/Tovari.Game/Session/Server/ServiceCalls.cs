using System.Collections;
using System.Diagnostics;

namespace Tovari;

/// <summary>The executors of the server's services, and the requests that wait for an answer.</summary>
internal sealed class ServiceCalls(GameLogicComponent session)
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(90);

    /// <summary>Null for a service whose executor has been requested, but not received.</summary>
    private readonly Dictionary<Type, ServiceExecutor?> executors = [];

    /// <summary>The last request for each service's executor. Commands that wait for the executor check whether this request has failed.</summary>
    private readonly Dictionary<Type, IFuture> executorRequests = [];

    /// <summary>
    /// The deadline is a time on <see cref="clock"/>; <see cref="TimeSpan.MaxValue"/> for requests that the player doesn't wait for.
    /// </summary>
    private readonly List<(IFuture Future, TimeSpan Deadline, Action Action)> pendingRequests = [];

    /// <summary>Measures time independently of the device's clock, which can be changed.</summary>
    private readonly Stopwatch clock = Stopwatch.StartNew();

    private TimeSpan lastAnswerOrPingTime;

    public bool IsConnected => executors.Count > 0;

    /// <summary>Time after which a ping is sent if no observed request was answered.</summary>
    public TimeSpan PingInterval { get; init; } = TimeSpan.FromMinutes(10);

    /// <summary>The requests that the player waits for.</summary>
    public IEnumerable<IFuture> AwaitedAnswers => pendingRequests.Where(static request => request.Deadline != TimeSpan.MaxValue).Select(static request => request.Future);

    /// <summary>Returns the result. If the server has sent null for a collection, returns an empty one.</summary>
    public static T GetResult<T>(IFunctionFuture<T> answer)
    {
        if (answer.Result is { } result)
            return result;
        if (typeof(T).GetElementType() is { } element)
            return (T)(object)Array.CreateInstance(element, 0);
        return typeof(T).IsAssignableTo(typeof(ICollection)) ? Activator.CreateInstance<T>() : default!;
    }

    /// <summary>Returns whether the answer is still expected. False if it was handled or if its connection was closed.</summary>
    public bool IsRequestPending(IFuture future) => pendingRequests.Exists(request => request.Future == future);

    /// <summary>Removes all executors and requests, because they belong to a single connection.</summary>
    public void Disconnect()
    {
        executors.Clear();
        executorRequests.Clear();
        pendingRequests.Clear();
    }

    public void Connect(TransportCommandExecutor transport)
    {
        Disconnect();
        Add(new DispatchServiceExecutor(transport));
        Add(new ServerServiceExecutor(transport));
    }

    public void Add<SERVICE>(ServiceExecutor<SERVICE> executor) => executors[typeof(SERVICE)] = executor;

    /// <summary>
    /// Sends a command to a service whose executor is available. Without a connection, returns a future that never completes instead of throwing an
    /// exception, because closing screens may still send commands.
    /// </summary>
    public IFunctionFuture<T> ExecuteImmediately<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command) =>
        executors.GetValueOrDefault(typeof(SERVICE)) is ServiceExecutor<SERVICE> executor ? executor.Execute(command)
            : !IsConnected ? new FunctionTransportFuture<T, SERVICE>(command)
            : throw new InvalidOperationException(
                $"{command} can't be sent yet, because the executor of {typeof(SERVICE).Name} hasn't been received. Send it after the login.");

    /// <summary>
    /// Sends the command as soon as its service's executor has been received. If the request for the executor fails, the command fails with the same
    /// error, and the next command requests the executor again.
    /// </summary>
    public IFunctionFuture<T> Execute<T, SERVICE>(ServiceFunctionCommand<T, SERVICE> command)
    {
        if (!IsConnected)
            return ExecuteImmediately(command);
        if (GetOrTryCache<SERVICE>(null) is { } cachedExecutor)
            return cachedExecutor.Execute(command);
        var future = new FunctionTransportFuture<T, SERVICE>(command);
        session.StartCoroutine(SessionRoutines.WaitUntil(
            () => GetExecutorRequestError(typeof(SERVICE)) != null || GetOrTryCache<SERVICE>(null) != null,
            () =>
            {
                if (GetExecutorRequestError(typeof(SERVICE)) is { } refusal)
                    future.Exception = refusal;
                else
                    GetOrTryCache<SERVICE>(null)!.Execute(future);
            }));
        return future;
    }

    /// <summary>Returns the service's executor; null if it hasn't been received. Requests the executor if necessary.</summary>
    /// <param name="cachedCallback">Called when the new request for the executor has ended; immediately if no new request is necessary.</param>
    public ServiceExecutor<SERVICE>? GetOrTryCache<SERVICE>(Action? cachedCallback)
    {
        if (executors.TryGetValue(typeof(SERVICE), out var cachedExecutor))
        {
            cachedCallback?.Invoke();
            return (ServiceExecutor<SERVICE>?)cachedExecutor;
        }
        if (!IsConnected)
            return null;
        executors[typeof(SERVICE)] = null;
        var answer = ExecuteImmediately(new GetServiceExecutorCommand<ServiceExecutor<SERVICE>>());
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

    /// <summary>Runs the action when the answer arrives, without a time limit.</summary>
    public void Observe(IFuture future, Action action) => pendingRequests.Add((future, TimeSpan.MaxValue, action));

    /// <param name="waitedTime">How long the player has already waited. After 90 seconds in total, the connection is considered lost.</param>
    public void Observe(IFuture future, Action action, TimeSpan waitedTime) => pendingRequests.Add((future, clock.Elapsed + Timeout - waitedTime, action));

    /// <summary>Runs the actions of all answers that have arrived, even of errors. An action may send new requests.</summary>
    public void Update()
    {
        var now = clock.Elapsed;
        while (pendingRequests.FindIndex(request => request.Future.IsDone || now > request.Deadline) is >= 0 and var index)
        {
            var (future, deadline, action) = pendingRequests[index];
            // Without a connection all requests fail. Report that only once.
            if (now > deadline || future.Exception != null && session.IsDisconnection(false))
            {
                session.CreateDisconnectionDialog();
                return;
            }
            pendingRequests.RemoveAt(index);
            lastAnswerOrPingTime = now;
            Finish(future, action);
        }
    }

    public void KeepAlive()
    {
        if (clock.Elapsed - lastAnswerOrPingTime < PingInterval)
            return;
        lastAnswerOrPingTime = clock.Elapsed;
        Observe(ExecuteImmediately(new PingCommand()), static () => { });
    }

    private Exception? GetExecutorRequestError(Type service) => executorRequests.GetValueOrDefault(service)?.Exception;

    private void Finish(IFuture future, Action action)
    {
        var error = future.Exception;
        try
        {
            // Use the command's time for the action as well, because the server has used it for the same changes to the player's record.
            if (future is TransportCommandExecutor.TransportFuture { Command: ServiceFunctionCommand { CommandTime: var time } } && time != default)
                TimeService.RunWithCommandTime(time, action);
            else
                action();
        }
        catch (Exception thrown)
        {
            LogService.LogWarning($"Exception at GameLogicComponent::UpdateNetwork: {thrown}\nIFuture: {future}");
            error = thrown;
        }
        // The session has already ended, and the player sees the reason.
        if (session.IsVisibledRestartDialog)
            return;
        if (future.Exception is { } failure and (VokCommonException or not VokException))
            session.ShowRequestError(failure);
        else if (error != null)
            session.ShowUnexpectedError(error);
    }
}
