using Tovari.Engine;

namespace Tovari;

public enum ConnectServerType
{
    LOCAL,
    TEST,
    REVIEW,
    STABLE,
    RELEASE,
    PRE_RELEASE,
    ALPHA,
    EVENT_TEST,
}

/// <summary>How this copy of the game was set up.</summary>
[TemplateRecord]
public class VokSettings
{
    /// <summary>False: the game is played from the files of this machine alone.</summary>
    public bool UseNetWork { get; set; }

    public ConnectServerType ServerType { get; set; }

    /// <summary>Whether content is downloaded; else everything came with the game.</summary>
    public bool EnableDLC { get; set; }

    public bool EnableSupportTools { get; set; }

    public bool EnableStoryAll { get; set; }

    /// <summary>The local time at which the server ends for good; empty while no end is known.</summary>
    public string ServiceEnd { get; set; } = "";
}
