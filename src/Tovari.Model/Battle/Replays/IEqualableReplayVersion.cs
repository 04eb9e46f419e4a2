namespace Tovari;

/// <summary>Id of a stored replay, and the versions of the masters and of the client with which the battle was fought.</summary>
public interface IEqualableReplayVersion
{
    long ReplayId { get; }

    int ReplayVersion { get; }

    int BuildVersionAndroid { get; }

    int BuildVersionIOS { get; }
}

public static class IEqualableReplayVersionExtenstions
{
    /// <summary>Returns whether this client can play the replay.</summary>
    /// <param name="replayVersion">The version of the client's masters.</param>
    public static bool IsEqualsReplayVersion(
        this IEqualableReplayVersion owner, int replayVersion, UserPlatformType platformType, int buildVersion)
    {
        var isSameBuild = platformType switch
        {
            UserPlatformType.EDITOR => true,
            UserPlatformType.ANDROID => buildVersion == owner.BuildVersionAndroid,
            UserPlatformType.IOS => buildVersion == owner.BuildVersionIOS,
            _ => false,
        };
        return isSameBuild && replayVersion == owner.ReplayVersion && owner.ReplayId > 0;
    }
}
