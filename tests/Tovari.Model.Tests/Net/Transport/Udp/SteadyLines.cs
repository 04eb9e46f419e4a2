/*
 * Assigns a SteadyTime to ReliableUDPClient.Time when the test module loads.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

internal static class SteadyLines
{
    [ModuleInitializer]
    public static void Begin() => ReliableUDPClient.Time = new SteadyTime();
}
