namespace Tovari;

/// <summary>What the server wants to know of the player's ways, and how it gets it.</summary>
public partial class MoveSceneKPIManager
{
    /// <summary>Asks the server what it wants to know. Without an answer nothing is told in this run.</summary>
    public void Initialize()
    {
        if (GameEnvironment.GetGameLogicComponent() is { } session)
            session.OnAnswered(session.ExecuteServerService(new GetMoveSceneKPISettingsCommand()), SetSetting);
    }

    internal static void Send(MoveSceneKPI[] batch) => ClientLogManager.GetSenderComponent().Send(
        session => session.IsFinishedLogin ? session.ExecuteServerService(new SendMoveSceneKPICommand(batch)) : null,
        static () => { });
}
