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
public partial class VokSettings
{
    public ConnectServerType ServerType;
}
