namespace Tovari;

/// <summary>Names a stored replay and the client that fought the battle.</summary>
public interface IEqualableReplayVersion
{
    long ReplayId { get; }

    int ReplayVersion { get; }

    int BuildVersionAndroid { get; }

    int BuildVersionIOS { get; }
}
