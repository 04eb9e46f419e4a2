using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// The time that this thread has worked, without the time in which the machine gave its processor to others. Where the system doesn't
/// tell that, it is the time of the day.
/// </summary>
public static partial class CpuClock
{
    private const int ThisProcess = 2;
    private const int ThisThread = 3;

    public static double Milliseconds => Read(ThisThread);

    /// <summary>That of all threads, such as those that draw where there is no graphics card.</summary>
    public static double ProcessMilliseconds => Read(ThisProcess);

    private static double Read(int clock) => OperatingSystem.IsLinux() && GetTime(clock, out var time) == 0
        ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
        : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
