using Tovari.Engine;

namespace Tovari;

/// <summary>The player's state in the event that he plays, as the server told it. Without one his save keeps it.</summary>
public class ScoreEventPlayerCache
{
    private int? eventId;

    public static ScoreEventPlayerCache Instance => World.Current.State<ScoreEventPlayerCache>();

    public ScoreEventPlayer? Current { get; private set; }

    /// <param name="callback">Gets null when the server refuses.</param>
    public void GetData(int eventId, Action<ScoreEventPlayer?> callback)
    {
        if (this.eventId != eventId)
            Clear();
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
            Current = answer!.Exception == null ? answer.Result : null;
            callback(Current);
        });
    }

    public void Clear() => (eventId, Current) = (null, null);
}
