namespace Tovari.Engine;

/// <summary>The kind of network to which the machine is connected.</summary>
public enum Reachability
{
    None = 0,

    /// <summary>A mobile network.</summary>
    Carrier = 1,

    /// <summary>Used for every connection, because its kind isn't determined.</summary>
    LocalNetwork = 2,
}
