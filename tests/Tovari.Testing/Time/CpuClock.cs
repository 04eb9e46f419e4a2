using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Measures the CPU time of the current thread or of the whole process, which doesn't include the time in which other programs use the processor. On
/// systems other than Linux, it measures the elapsed time.
/// </summary>
public static partial class CpuClock
{
    // CLOCK_PROCESS_CPUTIME_ID and CLOCK_THREAD_CPUTIME_ID of Linux.
    private const int ProcessClockId = 2;
    private const int ThreadClockId = 3;

    public static double ThreadMilliseconds => Read(ThreadClockId);

    /// <summary>The CPU time of all threads, including those that draw the frames on a machine without a graphics card.</summary>
    public static double ProcessMilliseconds => Read(ProcessClockId);

    private static double Read(int clock) => OperatingSystem.IsLinux() && GetTime(clock, out var time) == 0
        ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
        : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
