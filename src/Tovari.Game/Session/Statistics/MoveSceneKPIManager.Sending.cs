namespace Tovari;

/// <summary>Sends the statistics about the screens that the player visits and the buttons that he uses.</summary>
public partial class MoveSceneKPIManager
{
    /// <summary>Queries which statistics the server needs. Before the first answer, none are sent.</summary>
    public void Initialize()
    {
        if (GameEnvironment.GetGameLogicComponent() is { } session)
            session.WhenAnsweredWithoutBlocking(session.ExecuteServerService(new GetMoveSceneKPISettingsCommand()), SetSetting);
    }

    internal static void Send(MoveSceneKPI[] batch) => ClientLogManager.GetSenderComponent().Send(
        session => session.IsFinishedLogin ? session.ExecuteServerService(new SendMoveSceneKPICommand(batch)) : null,
        static () => { });
}
