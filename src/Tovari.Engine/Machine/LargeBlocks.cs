using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>How the system's own memory, outside of the collected one, treats large blocks.</summary>
internal static partial class LargeBlocks
{
    private const int TrimThreshold = -1;
    private const int MmapThreshold = -3;
    private const int Size = 256 << 10;

    /// <summary>
    /// Far more than drawing a frame takes for a moment: above 8 MB in a large battle without a graphics card. If the system took that
    /// back after each frame, the next one would get it anew page by page, for most of its time.
    /// </summary>
    private const int Reserve = 64 << 20;

    /// <summary>
    /// Lets the system have them back as soon as they are free. Else, after the first large one, it puts them between the small ones,
    /// where the room of each picture that was ever decoded stays with the program.
    /// </summary>
    public static void GiveBackAtOnce()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(MmapThreshold, Size);
            // From then on the system no longer finds this out by itself, and would take back and give again the same room in each frame.
            SetOption(TrimThreshold, Reserve);
        }
        catch (EntryPointNotFoundException)
        {
            // Not every system's library has such an option, or needs it.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
