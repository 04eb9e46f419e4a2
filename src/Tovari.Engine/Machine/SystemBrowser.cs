using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Opens addresses in the user's default programs.</summary>
public static class SystemBrowser
{
    /// <summary>Opens http, https and mailto addresses.</summary>
    /// <param name="onFailure">Called if the address can't be opened: before this method returns, or on the same thread in a later frame.</param>
    public static void Open(string address, Action? onFailure = null)
    {
        if (GetStartInfo(address) is not { } start)
        {
            DebugLog.LogEngineWarning($"Can't open this address, because it doesn't begin with http:, https: or mailto: {address}");
            onFailure?.Invoke();
            return;
        }
        var world = World.Current;
        // With UseShellExecute (on Windows), errors already occur in Start, and the process may be the browser itself, whose exit code means nothing.
        var process = new Process { StartInfo = start, EnableRaisingEvents = !start.UseShellExecute };
        process.Exited += (_, _) =>
        {
            if (process.ExitCode != 0)
                world.Post(() => onFailure?.Invoke());
            process.Dispose();
        };
        try
        {
            process.Start();
        }
        catch (Win32Exception error)
        {
            DebugLog.LogEngineWarning($"Can't start a program to open addresses: {error.Message}");
            process.Dispose();
            onFailure?.Invoke();
        }
    }

    /// <summary>
    /// Returns the process to start for an address, or null if it isn't a web or mail address. The address can't act as a command or an option,
    /// because it is passed as a whole and always begins with its scheme.
    /// </summary>
    internal static ProcessStartInfo? GetStartInfo(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
            return null;
        return OperatingSystem.IsWindows()
            ? new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true }
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open") { ArgumentList = { uri.AbsoluteUri }, UseShellExecute = false };
    }
}
