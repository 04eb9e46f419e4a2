using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Uploads queued data in the background, one item after another, and retries until each has succeeded. In a game without a server, queued data is
/// discarded.
/// </summary>
public class ClientLogSenderComponent : Component
{
    /// <summary>The result with which the server rejects an upload.</summary>
    private const int RejectedResult = -1;

    private static readonly WaitSeconds PauseAfterFailure = new(10);

    private readonly Queue<(Func<GameLogicComponent, IFunctionFuture<int>?> Send, Action OnSucceeded)> queue = new();

    /// <param name="sendFunction">Sends the data and returns a future for the answer; returns null if it can't be sent yet.</param>
    public void Send(Func<GameLogicComponent, IFunctionFuture<int>?> sendFunction, Action succeedCallback)
        => queue.Enqueue((sendFunction, succeedCallback));

    protected override void OnStart() => StartCoroutine(SendAll());

    private IEnumerator SendAll()
    {
        while (true)
        {
            yield return null;
            if (queue.Count == 0 || GameEnvironment.GetGameLogicComponent() is not { } session)
                continue;
            if (!session.UseNetwork())
            {
                queue.Clear();
                continue;
            }
            var (send, succeeded) = queue.Peek();
            if (TrySend(send, session) is not { } future)
                continue;
            session.AddFutureObservers(future, static () => { });
            // The answer never arrives if the session was destroyed or the connection closed.
            while (!future.IsDone && session.Exists() && session.IsRequestPending(future))
                yield return null;
            if (!future.IsDone || future.Exception != null || future.Result == RejectedResult)
            {
                yield return PauseAfterFailure;
                continue;
            }
            queue.Dequeue();
            succeeded();
        }
    }

    private static IFunctionFuture<int>? TrySend(Func<GameLogicComponent, IFunctionFuture<int>?> send, GameLogicComponent session)
    {
        try
        {
            return send(session);
        }
        catch (Exception)
        {
            // The caller tries again. Don't log the error, because each log entry has to be uploaded as well.
            return null;
        }
    }
}
