using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Hands addresses to the programs that the user chose for them.</summary>
public static class SystemBrowser
{
    /// <summary>Opens http, https and mailto addresses; anything else, or a machine without a browser, gives false.</summary>
    public static bool Open(string address)
    {
        var start = ToStart(address);
        if (start == null)
        {
            DebugLog.Remark($"Not an address to open: {address}");
            return false;
        }
        try
        {
            using var process = Process.Start(start);
            return process != null;
        }
        catch (Win32Exception error)
        {
            DebugLog.Remark($"No program opens addresses: {error.Message}");
            return false;
        }
    }

    /// <summary>
    /// No shell reads the address, and it always begins with its scheme, so no part of it can be taken for a command or
    /// an option.
    /// </summary>
    internal static ProcessStartInfo? ToStart(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
            return null;
        return new ProcessStartInfo("xdg-open") { ArgumentList = { uri.AbsoluteUri }, UseShellExecute = false };
    }
}
