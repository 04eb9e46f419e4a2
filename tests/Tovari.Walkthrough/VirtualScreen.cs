using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tovari.Walkthrough;

/// <summary>A virtual display for machines without a screen.</summary>
internal sealed partial class VirtualScreen : IDisposable
{
    private const string DisplayVariable = "DISPLAY";

    private readonly Process process;

    private VirtualScreen(Process process) => this.process = process;

    /// <summary>Starts a virtual display on Linux if the environment names no X display; otherwise returns null.</summary>
    public static VirtualScreen? StartIfNeeded()
    {
        if (!OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(DisplayVariable)))
            return null;
        // -displayfd: Xvfb picks a free display number and prints it. -terminate: it exits when the last program has disconnected, even if this
        // process crashes.
        var start = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "2560x1440x24", "-nolisten", "tcp", "-terminate"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        try
        {
            var screen = new VirtualScreen(Process.Start(start)!);
            // Reads and discards the error output, because Xvfb would stop at a full pipe.
            screen.process.ErrorDataReceived += static (_, _) => { };
            screen.process.BeginErrorReadLine();
            if (screen.process.StandardOutput.ReadLine() is not { Length: > 0 } number)
                throw new PlatformNotSupportedException("The virtual screen Xvfb didn't start");
            SetEnvironmentVariable(DisplayVariable, ":" + number);
            // On a Wayland desktop, the window would otherwise open there and not on the virtual display.
            SetEnvironmentVariable("SDL_VIDEO_DRIVER", "x11");
            return screen;
        }
        catch (Win32Exception)
        {
            throw new PlatformNotSupportedException("There is no display. Install xvfb, or run the program on a desktop");
        }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    private static void SetEnvironmentVariable(string variable, string value)
    {
        Environment.SetEnvironmentVariable(variable, value);
        // SDL reads the environment of the process. .NET has changed only its own copy.
        SetNativeEnvironmentVariable(variable, value, 1);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetNativeEnvironmentVariable(string name, string value, int overwrite);
}
