namespace Tovari.Server;

/// <summary>Lets every build in.</summary>
public class DispatchDesk : Desk, DispatchService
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
