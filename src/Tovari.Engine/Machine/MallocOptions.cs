using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>Configures how the C library allocates large blocks of native memory.</summary>
internal static partial class MallocOptions
{
    private const int TrimThresholdOption = -1;
    private const int MmapThresholdOption = -3;
    private const int LargeBlockBytes = 256 << 10;

    /// <summary>
    /// Free memory that the C library keeps for the next allocation. Drawing a frame briefly needs more than 8 MB in a large battle without
    /// a graphics card; requesting that from the system again in each frame would take most of the frame's time.
    /// </summary>
    private const int ReservedBytes = 64 << 20;

    /// <summary>
    /// Makes the C library return large blocks to the system as soon as they are freed. By default, it does so only for the first ones and then
    /// places large blocks between small ones, so that the process keeps the memory of every picture that was ever decoded.
    /// </summary>
    public static void ReturnFreedBlocksImmediately()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MmapThresholdOption, LargeBlockBytes);
            // Setting the first option ends the automatic adjustment of the second. With its default value, memory would then be returned and
            // requested in each frame.
            SetOption(TrimThresholdOption, ReservedBytes);
        }
        catch (EntryPointNotFoundException)
        {
            // Some C libraries, such as musl, lack this function.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
