/*
 * Assigns a StallTolerantTimeProvider to ReliableUDPClient.Time when the test module loads.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

internal static class TransportClockSetup
{
    [ModuleInitializer]
    public static void SetClock() => ReliableUDPClient.Time = new StallTolerantTimeProvider();
}
