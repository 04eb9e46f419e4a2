using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// The library crashes the process where it meets no screen, so the screen must be asked for before. The connection
/// stays open: a virtual screen starts anew when its last user leaves, and windows that open meanwhile would meet none.
/// </summary>
internal static partial class Display
{
    private const int Attempts = 20;

    private static nint connection;

    public static bool IsThere()
    {
        if (!OperatingSystem.IsLinux() || connection != 0)
            return true;
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
            return false;
        try
        {
            for (var i = 0; i < Attempts && (connection = Open(null)) == 0; i++)
                Thread.Sleep(50);
        }
        catch (DllNotFoundException)
        {
            // Without the system's library there is no screen either.
        }
        return connection != 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(string? name);
}
