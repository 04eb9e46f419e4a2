using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Assigns responses to requests. Responses have no ids: the server sends them in the order of the requests.</summary>
public abstract partial class TransportCommandExecutor
{
    private readonly Lock answerLock = new();
    private readonly Queue<TransportFuture> unansweredRequests = new(32);

    /// <summary>The request whose result has arrived, but not yet the server's time, which follows every result.</summary>
    private TransportFuture? requestWaitingForTime;

    /// <summary>
    /// Adds a request to those that wait for a response. Must be called before the request is sent, because the response may arrive immediately.
    /// </summary>
    protected void AddUnansweredRequest(TransportFuture future)
    {
        lock (answerLock)
        {
            if (IsDisconnection)
                future.Exception = CreateConnectionClosedError();
            else
                unansweredRequests.Enqueue(future);
        }
    }

    /// <summary>
    /// Processes one object from the server, which sends two for each request: the result and the server's time. Anything else ends the session,
    /// because all later responses would be assigned to the wrong requests.
    /// </summary>
    protected void OnRead(object? response)
    {
        lock (answerLock)
        {
            if (requestWaitingForTime is { } answered)
            {
                requestWaitingForTime = null;
                if (response is long milliseconds)
                    RaiseReceived(SerializeUtils.StringToDateTime(milliseconds), answered);
                else
                    CloseWithWarning("Expected the server's time, but received: " + (response?.GetType().Name ?? "null"));
            }
            else if (unansweredRequests.TryDequeue(out var future))
            {
                requestWaitingForTime = future;
                Complete(future, response);
            }
            else
            {
                CloseWithWarning("Received data at TransportCommandExecutor despite no futures queued?");
            }
        }
    }

    /// <summary>Marks the session as closed. All requests without a response fail.</summary>
    protected void FailUnansweredRequests()
    {
        lock (answerLock)
        {
            // The response to this request may have arrived, but been unreadable.
            if (requestWaitingForTime is { IsDone: false } unreadable)
                unreadable.Exception = CreateConnectionClosedError();
            requestWaitingForTime = null;
            while (unansweredRequests.TryDequeue(out var future))
                future.Exception = CreateConnectionClosedError();
            // Set last: another thread that sees the session closed can rely on all requests being complete.
            IsDisconnection = true;
        }
    }

    private static VokException CreateConnectionClosedError() => new("The connection was closed before the server answered.");

    private void Complete(TransportFuture future, object? response)
    {
        // An executor sends its commands through this session, which must be set before other threads can see the response.
        var executor = response as ServiceExecutor ?? (response as HasServiceExecutor)?.ServiceExecutor;
        if (executor != null)
            executor.TransportCommandExecutor = this;
        if ((response as Exception ?? ReadError(response)) is { } error)
            future.Exception = error;
        else
            future.Response = response;
    }

    // The server sends an exception as a JSON object that is marked with "$x": "Ex".
    private static Exception? ReadError(object? response)
        => response is JObject json && json["$x"] is { Type: JTokenType.String } mark && (string?)mark == "Ex" ? SerializeUtils.GetObject<Exception>(json) : null;

    private void CloseWithWarning(string warning)
    {
        LogService.LogWarning(warning);
        Close();
    }
}
