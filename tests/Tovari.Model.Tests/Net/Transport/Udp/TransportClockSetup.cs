using System.Runtime.CompilerServices;

namespace Tovari;

internal static class TransportClockSetup
{
    [ModuleInitializer]
    public static void Begin() => ReliableUDPClient.Time = new StallTolerantTimeProvider();
}
