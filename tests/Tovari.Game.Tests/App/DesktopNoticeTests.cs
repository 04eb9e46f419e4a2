/*
 * Puts a temporary folder in place of the PATH, so that DesktopNotices finds either no programs or
 * the logging scripts in it. The test first schedules without any program, then creates the
 * scripts and compares the logged command lines. Dispose restores the variable and deletes the
 * folder.
 */
using System.Runtime.Versioning;

namespace Tovari;

/// <summary>Tests which system programs are called for notifications. Replaces these programs with scripts that log their arguments.</summary>
// Not in parallel: the test changes the PATH variable of the whole process.
[CollectionDefinition("Programs", DisableParallelization = true)]
[Collection("Programs")]
[UnsupportedOSPlatform("windows")]
public sealed class DesktopNoticeTests : IDisposable
{
    private readonly string scriptFolder = Directory.CreateTempSubdirectory("tovari-notices").FullName;
    private readonly string? previousPathVariable = Environment.GetEnvironmentVariable("PATH");

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("PATH", previousPathVariable);
        Directory.Delete(scriptFolder, recursive: true);
    }

    [LinuxFact]
    public void Notification_replaces_the_system_timer_of_its_id_and_can_be_cancelled()
    {
        var notices = new DesktopNotices();
        Environment.SetEnvironmentVariable("PATH", scriptFolder);
        // The folder is still empty, so the call must cope with a missing program without
        // throwing.
        notices.Schedule(1, "not shown, because systemd-run is missing", 1);
        notices.WaitForCommands();

        foreach (var program in (string[])["systemd-run", "systemctl"])
        {
            var file = Path.Combine(scriptFolder, program);
            // Names the shell by its full path and uses its built-in echo, since the PATH leads to
            // no other programs.
            File.WriteAllText(file, $"#!/bin/sh\necho {program} \"$@\" >> {scriptFolder}/log\n");
            File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        }
        var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        notices.Schedule(256, "城の改良が終わりました。", 90);
        notices.CancelAll();
        // The commands run in the background, so the log is complete only after this wait.
        notices.WaitForCommands();
        var log = File.ReadAllLines(Path.Combine(scriptFolder, "log"));
        var time = long.Parse(log[1].Split('@')[1].Split(' ')[0]);
        Assert.InRange(time, now + 90, now + 100);
        Assert.Equal(
            [
                "systemctl --user stop tovari-notice-256.timer",
                $"systemd-run --user --collect --unit=tovari-notice-256 --on-calendar=@{time} notify-send -- {AppInfo.ProductName} 城の改良が終わりました。",
                "systemctl --user stop tovari-notice-*.timer",
            ],
            log);
    }
}
