using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>Until it is disposed, the machine neither sleeps nor darkens its screen because nobody touches it. Not every system can promise that.</summary>
public sealed class StayAwake : IDisposable
{
    private readonly Process? keeper;

    /// <param name="reason">What the system tells its user.</param>
    public StayAwake(string reason)
    {
        // It ends with its input, so that the machine may sleep again even after a crash of this program.
        var start = new ProcessStartInfo("systemd-inhibit")
        {
            ArgumentList = { "--what=idle", "--who=" + AppInfo.ProductName, "--why=" + reason, "cat" },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        try
        {
            keeper = Process.Start(start);
        }
        catch (Win32Exception error)
        {
            DebugLog.Log($"The machine may fall asleep: {error.Message}");
        }
    }

    public void Dispose()
    {
        keeper?.StandardInput.Close();
        keeper?.Dispose();
    }
}
