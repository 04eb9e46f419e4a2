namespace Tovari;

/// <summary>Makes the server run a player command on its own copy of the player's record.</summary>
[WireType]
public class PlayerExecuteCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly PlayerCommand playerCommand;

    public PlayerExecuteCommand(PlayerCommand playerCommand) => this.playerCommand = playerCommand;

    public PlayerCommand PlayerCommand => playerCommand;

    public override bool Execute(PlayerService service)
    {
        service.Execute(playerCommand);
        return true;
    }

    public override string ToString() => $"{nameof(PlayerExecuteCommand)}[{playerCommand}]";
}

/// <summary>Does nothing on the server. The client sends it to keep the connection alive.</summary>
[WireType]
public class PingCommand : ServiceFunctionCommand<bool, ServerService>
{
    public override bool Execute(ServerService service) => true;
}

[WireType]
public class GetServerDateTimeCommand : ServiceFunctionCommand<DateTime, ServerService>
{
    public override DateTime Execute(ServerService service) => service.GetServerDateTime();
}
