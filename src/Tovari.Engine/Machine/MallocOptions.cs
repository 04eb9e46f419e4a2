using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>Configures when the C library returns freed native memory to the system.</summary>
internal static partial class MallocOptions
{
    // Options of the C function mallopt, with their values from malloc.h.
    private const int TrimThresholdOption = -1;
    private const int MmapThresholdOption = -3;

    /// <summary>Blocks of at least this size are usually returned to the system as soon as they are freed.</summary>
    private const int LargeBlockBytes = 256 << 10;

    /// <summary>
    /// Up to this limit, the C library keeps free memory for new blocks. Otherwise, drawing a large battle without a graphics card would request
    /// memory from the system in each frame, which would take most of the frame's time.
    /// </summary>
    private const int MaxRetainedBytes = 64 << 20;

    /// <summary>
    /// Lets the C library return large blocks to the system as soon as they are freed. By default, it soon starts to place them between small
    /// blocks, so that the process often keeps the memory of freed pictures.
    /// </summary>
    public static void ReturnFreedBlocksImmediately()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MmapThresholdOption, LargeBlockBytes);
            // Once the threshold for large blocks is set, the C library no longer adjusts the amount of memory that it keeps. With the default
            // amount, memory would be returned and requested again in each frame.
            SetOption(TrimThresholdOption, MaxRetainedBytes);
        }
        catch (EntryPointNotFoundException)
        {
            // Some C libraries, such as musl, lack this function.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
