using System.ComponentModel;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows notifications on the desktop. They are triggered by systemd timers, even if the game isn't running. Without systemd, there are no
/// notifications.
/// </summary>
public sealed class DesktopNotices : INoticeDevice
{
    private const string TimerNamePrefix = "tovari-notice-";

    private readonly Lock commandLock = new();
    private Task lastCommand = Task.CompletedTask;

    public void Schedule(int id, string body, int seconds)
    {
        Cancel(id);
        // Not "--on-active", whose clock stops while the machine sleeps.
        var time = DateTimeOffset.UtcNow.ToUnixTimeSeconds() + seconds;
        Run("systemd-run", "--user", "--collect", $"--unit={TimerNamePrefix}{id}", $"--on-calendar=@{time}", "notify-send", "--", AppInfo.ProductName, body);
    }

    public void Cancel(int id) => Run("systemctl", "--user", "stop", $"{TimerNamePrefix}{id}.timer");

    public void CancelAll() => Run("systemctl", "--user", "stop", TimerNamePrefix + "*.timer");

    internal void WaitForCommands() => lastCommand.Wait();

    /// <summary>
    /// Runs a command in the background, but only after the previous ones: a notification may be cancelled and scheduled again immediately.
    /// </summary>
    private void Run(string program, params string[] arguments)
    {
        lock (commandLock)
            lastCommand = lastCommand.ContinueWith(_ => StartAndWait(program, arguments), TaskScheduler.Default);
    }

    private static void StartAndWait(string program, string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            process.WaitForExit();
        }
        catch (Win32Exception error)
        {
            DebugLog.Log($"{program} can't be started, so notifications can't be scheduled or cancelled: {error.Message}");
        }
    }
}
