/*
 * Starts the game, the walkthrough program and the benchmarks as child processes and judges them
 * by exit code, output and saved files; the walk files in the walk folder are played through
 * WalkProcess instead. Run starts a program with Start and waits for its end. Tests that must act
 * while the program runs call Start themselves and poll for a file that it writes. In both cases a
 * HangDetector kills a hanging program, so that the waits end.
 */
using System.Diagnostics;
using System.Net.Sockets;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

/// <summary>Runs the game, its walks and the benchmarks in separate processes.</summary>
public class GameWalkTests
{
    /// <summary>
    /// One test case per walk file. The ordinal order doesn't depend on the file system or the
    /// machine's language.
    /// </summary>
    public static TheoryData<string> WalkFileNames { get; }
        = new(Directory.GetFiles(WalkTheoryAttribute.Folder, "*.walk").Select(Path.GetFileName).Order(StringComparer.Ordinal)!);

    [WalkTheory]
    [MemberData(nameof(WalkFileNames))]
    public void The_game_can_be_walked_through(string file)
    {
        var walk = Walk.Read(Path.Combine(WalkTheoryAttribute.Folder, file));
        // A walk that checks memory gets a new process, so that memory used by earlier walks can't
        // distort its result.
        if (walk.Steps.Any(static step => step.ChecksMemory))
            WalkProcess.PlayInNewProcess(walk.File);
        else
            WalkProcess.Play(walk.File);
    }

    [Fact]
    public void Without_a_display_the_game_exits_with_a_one_line_error()
    {
        // With its own data folder: otherwise the program would report that it is already running if somebody plays on this machine.
        var folder = Directory.CreateTempSubdirectory("tovari-game");
        try
        {
            var result = Run("Tovari.Desktop.dll", [], new() { ["TOVARI_DATA"] = folder.FullName });
            // The whole error text is compared, so an additional warning, a stack trace or the
            // HangDetector's reason would fail the test, too.
            Assert.Equal((1, "", "No window can be opened: there is no display\n"), result);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void The_window_opens_even_if_DBus_never_answers()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-game").FullName;
        var (walk, socket) = (Path.Combine(folder, "title.walk"), Path.Combine(folder, "bus"));
        File.WriteAllText(walk, "wait for \"画面をクリック\"");
        using var bus = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        bus.Bind(new UnixDomainSocketEndPoint(socket));
        // The socket listens, but nothing ever accepts or answers. A client can therefore connect
        // and then waits in vain for a reply.
        bus.Listen();
        try
        {
            var address = "unix:path=" + socket;
            var (exitCode, output, errors) = Run("Tovari.Walkthrough.dll", [walk, "--pictures", folder],
                new() { ["DBUS_SESSION_BUS_ADDRESS"] = address, ["DBUS_SYSTEM_BUS_ADDRESS"] = address });
            Assert.True(exitCode == 0, errors + output);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>The fault must be reported even if the next step taps a button, for which any change is allowed.</summary>
    [WindowTheory]
    [InlineData("nothing else")]
    [InlineData("gesture tap 640,360")]
    public void A_walk_fails_if_something_changes_that_no_gesture_intended(string next)
    {
        var folder = Directory.CreateTempSubdirectory("tovari-game").FullName;
        var walk = Path.Combine(folder, "town.walk");
        File.WriteAllText(walk, $"""
            wait for "画面をクリック"
            tap StartButton
            wait for AttackButton 30
            wait 1
            watch
            gesture wheel 640,300
            press Escape
            {next}
            """);
        try
        {
            var (exitCode, _, errors) = Run("Tovari.Walkthrough.dll", ["--pictures", folder, walk], []);
            Assert.Equal(1, exitCode);
            Assert.Contains($"town.walk:8: {next}\n  Something has changed that the gestures may not change: Window", errors);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Progress_is_saved_when_the_desktop_session_ends()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-game").FullName;
        var walk = Path.Combine(folder, "town.walk");
        // The picture tells the test that the town has been reached. The long wait at the end
        // keeps the program running until its display disappears.
        File.WriteAllText(walk, "wait for \"画面をクリック\"\ntap StartButton\nwait for AttackButton 30\npicture town.png\nwait 1000");
        using var desktop = StartVirtualDisplay(out var display);
        try
        {
            using var game = Start("Tovari.Walkthrough.dll", [walk, "--pictures", folder], new() { ["DISPLAY"] = display, ["WAYLAND_DISPLAY"] = "", ["TOVARI_DATA"] = folder });
            using var watch = new HangDetector(game);
            // Also stops if the program ends early or the HangDetector kills it, so a failed start
            // can't keep the test waiting forever.
            while (!game.HasExited && !File.Exists(Path.Combine(folder, "town.png")))
                Thread.Sleep(10);
            desktop.Kill();
            game.WaitForExit();
            // The log is saved last.
            Assert.True(File.Exists(Path.Combine(folder, "cl.dat")));
        }
        finally
        {
            // Needed if the test fails before it kills the display itself. Killing a process that
            // has already ended does nothing.
            desktop.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void The_game_exits_normally_after_several_termination_signals()
    {
        var folder = Directory.CreateTempSubdirectory("tovari-game").FullName;
        using var desktop = StartVirtualDisplay(out var display);
        try
        {
            using var game = Start("Tovari.Desktop.dll", [], new() { ["DISPLAY"] = display, ["WAYLAND_DISPLAY"] = "", ["TOVARI_DATA"] = folder });
            using var watch = new HangDetector(game);
            // The program saves its sound settings in the first frames, and handles signals by then.
            while (!game.HasExited && !File.Exists(Path.Combine(folder, "ss.dat")))
                Thread.Sleep(10);
            // Sends SIGTERM and SIGHUP, as systemd does. Repeats SIGHUP until the program ends, because the real one can arrive that late.
            Process.Start("sh", ["-c", $"kill -TERM {game.Id}; while kill -HUP {game.Id} 2>/dev/null; do :; done"]).WaitForExit();
            game.WaitForExit();
            // If a signal ended the program without being handled, the exit code would be 128 plus
            // the signal's number, for example 129 for SIGHUP.
            Assert.Equal(0, game.ExitCode);
        }
        finally
        {
            desktop.Kill();
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void All_benchmarks_run_one_after_another_without_errors()
    {
        // Start resolves this path from the tests' output folder, so the release build of the
        // benchmarks must already exist there.
        var (exitCode, output, errors) = Run("../../Tovari.Bench/release/Tovari.Bench.dll", ["--brief"], []);
        Assert.True(exitCode == 0, errors + output);
    }

    internal static Process Start(string program, string[] arguments, Dictionary<string, string> environment)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, program), .. arguments])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true,
        };
        // Without a display, the walkthrough program starts a virtual one, so the developer's desktop can't influence the walks.
        start.Environment.Remove("DISPLAY");
        // The developer may have set these variables to his own save or server.
        start.Environment.Remove("TOVARI_DATA");
        start.Environment.Remove("TOVARI_SERVER");
        // This comes after the removals, so that a test can set one of the removed variables to
        // its own value.
        foreach (var (name, value) in environment)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }

    private static Process StartVirtualDisplay(out string display)
    {
        // With -displayfd 1, Xvfb chooses a free display number and writes it to its standard
        // output once it is ready. Reading that line thus also waits for the start; "99" becomes
        // ":99". The caller must kill the process, because disposing it doesn't end it.
        var desktop = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "640x360x24", "-nolisten", "tcp"]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        display = ":" + desktop.StandardOutput.ReadLine();
        return desktop;
    }

    private static (int ExitCode, string Output, string Errors) Run(string program, string[] arguments, Dictionary<string, string> environment)
    {
        using var process = Start(program, arguments, environment);
        // Both streams are read from the start, because a program that fills an unread pipe would
        // block and never exit.
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        using var watch = new HangDetector(process);
        process.WaitForExit();
        return (process.ExitCode, output.Result, watch.KillReason + errors.Result);
    }
}
