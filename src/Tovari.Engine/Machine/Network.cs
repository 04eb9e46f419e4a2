using System.Net.NetworkInformation;

namespace Tovari.Engine;

/// <summary>Asking the system takes long, so that its answer is kept until the network changes.</summary>
internal static class Network
{
    private static readonly Lock Gate = new();
    private static readonly bool IsWatched = Watch();
    private static Reachability? known;

    public static Reachability Reachability
    {
        get
        {
            lock (Gate)
            {
                if (known == null || !IsWatched)
                    known = NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;
                return known.Value;
            }
        }
    }

    /// <summary>False where the system tells no program of changes.</summary>
    private static bool Watch()
    {
        try
        {
            NetworkChange.NetworkAvailabilityChanged += static (_, _) => Forget();
            NetworkChange.NetworkAddressChanged += static (_, _) => Forget();
            return true;
        }
        catch (NetworkInformationException)
        {
            return false;
        }
    }

    private static void Forget()
    {
        lock (Gate)
            known = null;
    }
}
