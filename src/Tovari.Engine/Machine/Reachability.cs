namespace Tovari.Engine;

/// <summary>How the network is reached.</summary>
public enum Reachability
{
    None = 0,
    Carrier = 1,
    LocalNetwork = 2,
}
