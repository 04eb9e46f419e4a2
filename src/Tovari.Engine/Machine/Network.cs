using System.Net.NetworkInformation;

namespace Tovari.Engine;

/// <summary>
/// Determines whether the machine is connected to a network. Because querying the system takes long, the result is cached if the system
/// reports changes of the network.
/// </summary>
internal static class Network
{
    private static readonly Lock Gate = new();
    private static readonly bool IsSubscribedToChanges = SubscribeToChanges();
    private static Reachability? cachedReachability;

    public static Reachability Reachability
    {
        get
        {
            lock (Gate)
            {
                if (cachedReachability == null || !IsSubscribedToChanges)
                    cachedReachability = NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;
                return cachedReachability.Value;
            }
        }
    }

    /// <summary>Subscribes to changes of the network. Returns false if the system doesn't report any.</summary>
    private static bool SubscribeToChanges()
    {
        try
        {
            NetworkChange.NetworkAvailabilityChanged += static (_, _) => ClearCache();
            NetworkChange.NetworkAddressChanged += static (_, _) => ClearCache();
            return true;
        }
        catch (NetworkInformationException)
        {
            return false;
        }
    }

    private static void ClearCache()
    {
        lock (Gate)
            cachedReachability = null;
    }
}
