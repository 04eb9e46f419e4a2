/*
 * Holds the player state of one event at a time: GetData answers from Current when it is filled
 * for the requested event, and otherwise fills it before calling back.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The player's state in one score event, from the server or, offline, from <see cref="Player"/>.</summary>
public class ScoreEventPlayerCache
{
    private int? eventId;

    public static ScoreEventPlayerCache Instance => World.Current.State<ScoreEventPlayerCache>();

    public ScoreEventPlayer? Current { get; private set; }

    /// <param name="callback">Receives null if the request fails.</param>
    public void GetData(int eventId, Action<ScoreEventPlayer?> callback)
    {
        // Asking for event 4 after event 3 drops the state of 3, which the null check below would
        // otherwise return.
        if (this.eventId != eventId)
            Clear();
        // Must follow Clear, which nulls the id.
        this.eventId = eventId;
        if (Current != null)
        {
            callback(Current);
            return;
        }
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (!session.UseNetwork())
        {
            Current = Player.Instance!.GetScoreEvent(eventId);
            callback(Current);
            return;
        }
        var answer = session.ExecuteScoreEventService(new ScoreEventGetPlayerCommand(eventId));
        session.AddFutureBlockingObservers(answer, () =>
        {
            // A failure leaves null, so the next call for this event sends a new request.
            Current = answer!.Exception == null ? answer.Result : null;
            callback(Current);
        });
    }

    public void Clear() => (eventId, Current) = (null, null);
}
