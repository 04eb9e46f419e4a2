namespace Tovari;

/// <summary>Sends the client's log. The response only confirms that the log has arrived.</summary>
[WireType]
public class SendClientLogCommand : ServiceFunctionCommand<int, ServerService>
{
    /// <summary>The maximum number of log entries in a command.</summary>
    public const int MAX_LOG = 1000;

    private readonly ClientLog[] logs;

    public SendClientLogCommand(ClientLog[] logs) => this.logs = logs;

    public override int Execute(ServerService service)
    {
        service.SendClientLog(logs);
        return 1;
    }
}

/// <summary>Sends the client's log while no user is logged in.</summary>
[WireType]
public class SendClientLogForDispatchCommand : ServiceFunctionCommand<int, DispatchService>
{
    private readonly long userId;
    private readonly ClientLog[] logs;

    /// <param name="userId">−1 if no user is saved on this machine.</param>
    public SendClientLogForDispatchCommand(long userId, ClientLog[] logs) => (this.userId, this.logs) = (userId, logs);

    public long UserId => userId;

    public override int Execute(DispatchService service)
    {
        service.SendClientLog(userId, logs);
        return 1;
    }
}

/// <summary>Queries which changes between screens and which operations the client must report.</summary>
[WireType]
public class GetMoveSceneKPISettingsCommand : ServiceFunctionCommand<MoveSceneKPISetting, ServerService>
{
    public override MoveSceneKPISetting Execute(ServerService service) => service.GetClientKPISetting();
}

[WireType]
public class SendMoveSceneKPICommand : ServiceFunctionCommand<int, ServerService>
{
    public const int MAX_LOG = 1000;

    private readonly MoveSceneKPI[] logs;

    public SendMoveSceneKPICommand(MoveSceneKPI[] logs) => this.logs = logs;

    public override int Execute(ServerService service)
    {
        service.SendMoveSceneKPI(logs);
        return 1;
    }
}

/// <summary>Reports one event for the server's statistics.</summary>
[WireType]
public class SendSimpleKPICommand(string kpiLabel, string logLabel) : ServiceFunctionCommand<int, ServerService>
{
    private readonly string kpiLabel = kpiLabel;
    private readonly string logLabel = logLabel;

    public override int Execute(ServerService service)
    {
        service.SendSimpleKPI(kpiLabel, logLabel);
        return 1;
    }
}

/// <summary>Reports the id of the user's installation, and how he came to install the game.</summary>
[WireType]
public class SendConversionDataCommand(long userId, string attributionId, string? conversionData) : ServiceFunctionCommand<int, DispatchService>
{
    public long UserId { get; private set; } = userId;

    public string AttributionId { get; private set; } = attributionId;

    /// <summary>How the user came to install the game; null while unknown.</summary>
    public string? ConversionData { get; private set; } = conversionData;

    public override int Execute(DispatchService service)
    {
        service.SendConversionData(UserId, AttributionId, ConversionData);
        return 0;
    }
}
