using System.Runtime.InteropServices;
using Tovari.Engine;

namespace Tovari.Desktop;

public static class Program
{
    // Else no input method of Windows would write in the game: they only serve threads of this kind.
    [STAThread]
    public static int Main()
    {
        if (Open() is not { } game)
            return 1;
        // Never given back: the last signal of several may come while the game closes.
        var signals = Array.ConvertAll(new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }, signal => PosixSignalRegistration.Create(signal, Leave));
        using (game)
            game.Window.Run();
        GC.KeepAlive(signals);
        return 0;

        // Ctrl+C in the terminal and the end of a session save like a closed window. Who presses it twice won't wait for that, but a
        // session that ends, or a terminal that is closed, sends several signals at once.
        void Leave(PosixSignalContext signal)
        {
            signal.Cancel = signal.Signal != PosixSignal.SIGINT || !game.World.QuitRequested;
            game.World.RequestQuit();
        }
    }

    /// <summary>Null after saying in one line what is missing: a player has no use for a stack trace.</summary>
    private static DesktopGame? Open()
    {
        try
        {
            return new DesktopGame();
        }
        catch (Exception error) when (error is PlatformNotSupportedException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(error.Message);
            // Elsewhere players start their games without a terminal.
            if (!OperatingSystem.IsLinux())
                GameWindow.ShowFault(DesktopGame.Title, ToWords(error));
            return null;
        }
    }

    /// <summary>For players, who can help themselves with the usual ones.</summary>
    private static string ToWords(Exception error) => error switch
    {
        RunningAlreadyException => $"{DesktopGame.Title}は、もう開いています。",
        NoWindowException => "画面を描けません。\nグラフィックドライバーを新しくしてください。OpenGL 3.3が要ります。",
        _ => $"ゲームを開けませんでした。\n{error.Message}",
    };
}
