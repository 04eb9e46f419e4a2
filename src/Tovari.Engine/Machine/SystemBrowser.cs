using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Hands addresses to the programs that the user chose for them.</summary>
public static class SystemBrowser
{
    /// <summary>Opens http, https and mailto addresses.</summary>
    /// <param name="failed">
    /// Told on this thread when the machine has no program for the address. It may notice that only after a while.
    /// </param>
    public static void Open(string address, Action? failed = null)
    {
        if (ToStart(address) is not { } start)
        {
            DebugLog.Remark($"Not an address to open: {address}");
            failed?.Invoke();
            return;
        }
        var world = World.Current;
        // Windows fails at once or not at all, and may hand out the browser itself, which ends as it likes.
        var process = new Process { StartInfo = start, EnableRaisingEvents = !start.UseShellExecute };
        process.Exited += (_, _) =>
        {
            if (process.ExitCode != 0)
                world.Post(() => failed?.Invoke());
            process.Dispose();
        };
        try
        {
            process.Start();
        }
        catch (Win32Exception error)
        {
            DebugLog.Remark($"No program opens addresses: {error.Message}");
            process.Dispose();
            failed?.Invoke();
        }
    }

    /// <summary>
    /// No command shell reads the address, and it always begins with its scheme, so no part of it can be taken for a command or
    /// an option.
    /// </summary>
    internal static ProcessStartInfo? ToStart(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
            return null;
        return OperatingSystem.IsWindows()
            ? new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true }
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open") { ArgumentList = { uri.AbsoluteUri }, UseShellExecute = false };
    }
}
