namespace Tovari;

/// <summary>What the player does in a score event. A server does it first; without one his own record is all there is.</summary>
internal static class ScoreEventOrders
{
    /// <param name="change">The same on the player's record. It doesn't run when the server refuses.</param>
    public static void Execute(ServiceFunctionCommand<bool, ScoreEventService> command, Action change)
    {
        var session = GameLogicComponent.Instance!;
        if (!session.UseNetwork())
        {
            change();
            session.SaveSoon();
            return;
        }
        session.WhenAnswered(session.ExecuteScoreEventService(command), isAccepted =>
        {
            // Both records count the time to the next try from one moment.
            if (isAccepted)
                TimeService.RunAt(command.CommandTime, change);
        });
    }
}
