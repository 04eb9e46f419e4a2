namespace Tovari.Server;

/// <summary>Accepts every build of the client. The login rejects clients whose masters differ from the server's.</summary>
public class DispatchHandler : ServiceHandler, DispatchService
{
    public CheckVersionResult CheckVersion(int clientBuildNumber, UserPlatformType platformType, long userId, bool limitedMode)
        => new() { Citizens = true };

    public GetServerIpDispatchCommand.Result StartProxy(long userId, bool limitedMode) => new() { IsSuccess = true };

    public void SendClientLog(long userId, ClientLog[] logs)
    {
    }

    public void SendConversionData(long userId, string attributionId, string? conversionData)
    {
    }
}
