namespace Tovari;

/// <summary>Executes the player's actions in a score event, first on the server (if there is one) and then in the local player data.</summary>
internal static class ScoreEventCommandRunner
{
    /// <param name="applyLocally">Makes the same change in the local player data. Not called if the server refuses.</param>
    public static void Execute(ServiceFunctionCommand<bool, ScoreEventService> command, Action applyLocally)
    {
        var session = GameLogicComponent.Instance!;
        if (!session.UseNetwork())
        {
            applyLocally();
            session.SaveSoon();
            return;
        }
        session.WhenAnswered(session.ExecuteScoreEventService(command), isAccepted =>
        {
            // Uses the time of the command, so that the challenge resource grows at the same time on the server and the client.
            if (isAccepted)
                TimeService.RunWithCommandTime(command.CommandTime, applyLocally);
        });
    }
}
