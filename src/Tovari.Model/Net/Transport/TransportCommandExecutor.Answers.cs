using Newtonsoft.Json.Linq;

namespace Tovari;

/// <summary>Which answer belongs to which request. They carry no marks: a server answers in the order in which it was asked.</summary>
public abstract partial class TransportCommandExecutor
{
    private readonly Lock answering = new();
    private readonly Queue<TransportFuture> unanswered = new(32);

    /// <summary>The one whose result has come. The server's time, which follows every result, is still on its way.</summary>
    private TransportFuture? current;

    /// <summary>Call it before the request is written: its answer may be faster.</summary>
    protected void Await(TransportFuture future)
    {
        lock (answering)
        {
            if (IsDisconnection)
                future.Exception = CreateLostError();
            else
                unanswered.Enqueue(future);
        }
    }

    /// <summary>Takes one object of the server: results and times in turns. What doesn't fit that would shift all later answers, so it ends the session.</summary>
    protected void OnRead(object? response)
    {
        lock (answering)
        {
            if (current is { } answered)
            {
                current = null;
                if (response is long milliseconds)
                    TellReceived(SerializeUtils.StringToDateTime(milliseconds), answered);
                else
                    CloseAfter("The server's time is a " + (response?.GetType().Name ?? "null"));
            }
            else if (unanswered.TryDequeue(out var future))
            {
                current = future;
                Complete(future, response);
            }
            else
            {
                CloseAfter("Received data at TransportCommandExecutor despite no futures queued?");
            }
        }
    }

    /// <summary>Nobody will answer any more what was asked.</summary>
    protected void AbandonAll()
    {
        lock (answering)
        {
            // Its answer may have come and been unreadable.
            if (current is { IsDone: false } broken)
                broken.Exception = CreateLostError();
            current = null;
            while (unanswered.TryDequeue(out var future))
                future.Exception = CreateLostError();
            // Last: who sees the end of the session may rely on that of its requests.
            IsDisconnection = true;
        }
    }

    private static VokException CreateLostError() => new("The connection was closed before the answer came");

    private void Complete(TransportFuture future, object? response)
    {
        // Executors find their way back by this session. They must before anybody sees the answer.
        var executor = response as ServiceExecutor ?? (response as HasServiceExecutor)?.ServiceExecutor;
        if (executor != null)
            executor.TransportCommandExecutor = this;
        if ((response as Exception ?? ReadError(response)) is { } error)
            future.Exception = error;
        else
            future.Response = response;
    }

    private static Exception? ReadError(object? response)
        => response is JObject json && json["$x"] is { Type: JTokenType.String } mark && (string?)mark == "Ex" ? SerializeUtils.GetObject<Exception>(json) : null;

    private void CloseAfter(string fault)
    {
        LogService.LogWarning(fault);
        Close();
    }
}
