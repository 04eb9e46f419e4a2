using System.ComponentModel;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Notices of a desktop. The user's service manager keeps their time, so they come whether the game runs or not; without one none come.</summary>
public sealed class DesktopNotices : INoticeDevice
{
    private const string UnitName = "tovari-notice-";

    private readonly Lock gate = new();
    private Task last = Task.CompletedTask;

    public void Show(int id, string body, int seconds)
    {
        Cancel(id);
        Run("systemd-run", "--user", "--collect", $"--unit={UnitName}{id}", $"--on-active={seconds}", "notify-send", "--", AppInfo.ProductName, body);
    }

    public void Cancel(int id) => Run("systemctl", "--user", "stop", $"{UnitName}{id}.timer");

    public void CancelAll() => Run("systemctl", "--user", "stop", UnitName + "*.timer");

    /// <summary>Waits until all that was asked for is done.</summary>
    internal void Finish() => last.Wait();

    /// <summary>Beside the game, one after the other: a number may be cancelled and planned anew at once.</summary>
    private void Run(string program, params string[] arguments)
    {
        lock (gate)
            last = last.ContinueWith(_ => RunNow(program, arguments), TaskScheduler.Default);
    }

    private static void RunNow(string program, string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            process.WaitForExit();
        }
        catch (Win32Exception error)
        {
            DebugLog.Log($"No notice can be planned: {error.Message}");
        }
    }
}
