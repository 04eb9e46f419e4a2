using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Uploads one thing after another beside the game, each as often as it takes. Without the network there is nobody to send to
/// and everything queued is dropped.
/// </summary>
public class ClientLogSenderComponent : Component
{
    /// <summary>The answer of a server that couldn't keep what came.</summary>
    private const int Refused = -1;

    private static readonly WaitSeconds PauseAfterFailure = new(10);

    private readonly Queue<(Func<GameLogicComponent, IFunctionFuture<int>?> Send, Action Succeeded)> queue = new();

    /// <param name="sendFunction">Sends and gives the answer to wait for; null when it can't send yet.</param>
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
            // An answer never comes to a session that is gone, nor by a closed connection.
            while (!future.IsDone && session.Exists() && session.IsExpected(future))
                yield return null;
            if (!future.IsDone || future.Exception != null || future.Result == Refused)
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
            // It is tried again; an entry in the log would itself want to be sent.
            return null;
        }
    }
}
