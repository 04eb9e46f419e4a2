using System.Runtime.InteropServices;
using Tovari.Engine;

namespace Tovari.Desktop;

public static class Program
{
    // Japanese input (IME) on Windows only works on STA threads.
    [STAThread]
    public static int Main()
    {
        if (OpenGame() is not { } game)
            return 1;
        // Never disposed: SIGTERM and SIGHUP must not kill the game while it closes.
        var signals = Array.ConvertAll(new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }, signal => PosixSignalRegistration.Create(signal, QuitOnSignal));
        using (game)
            game.Window.Run();
        GC.KeepAlive(signals);
        return 0;

        // Ctrl+C and logging out of the system quit the game as if its window was closed, so that it saves. A second Ctrl+C ends it immediately.
        // Other signals never end it immediately, because logging out or closing the terminal sends several at once.
        void QuitOnSignal(PosixSignalContext signal)
        {
            signal.Cancel = signal.Signal != PosixSignal.SIGINT || !game.World.QuitRequested;
            game.World.RequestQuit();
        }
    }

    /// <summary>Opens the game. Returns null after an error, which is reported without a stack trace because players have no use for it.</summary>
    private static DesktopGame? OpenGame()
    {
        try
        {
            return new DesktopGame();
        }
        catch (Exception error) when (error is PlatformNotSupportedException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(error.Message);
            // On Windows and macOS, players start the game without a terminal and would see no message.
            if (!OperatingSystem.IsLinux())
                GameWindow.ShowError(DesktopGame.Title, GetPlayerMessage(error));
            return null;
        }
    }

    /// <summary>Returns the message for the player, with an explanation of the most common errors.</summary>
    private static string GetPlayerMessage(Exception error) => error switch
    {
        RunningAlreadyException => $"{DesktopGame.Title}は、もう開いています。",
        NoWindowException => "画面を描けません。\nグラフィックドライバーを新しくしてください。OpenGL 3.3が要ります。",
        _ => $"ゲームを開けませんでした。\n{error.Message}",
    };
}
