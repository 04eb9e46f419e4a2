namespace Tovari;

/// <summary>Calls that clients can make without a login.</summary>
public interface DispatchService
{
    CheckVersionResult CheckVersion(int clientBuildNumber, UserPlatformType platformType, long userId, bool limitedMode);

    /// <summary>Returns whether the user may use the server now.</summary>
    GetServerIpDispatchCommand.Result StartProxy(long userId, bool limitedMode);

    void SendClientLog(long userId, ClientLog[] logs);

    void SendConversionData(long userId, string attributionId, string? conversionData);
}
