namespace Tovari.Desktop;

public static class Program
{
    public static int Main()
    {
        if (Open() is not { } game)
            return 1;
        using (game)
            game.Window.Run();
        return 0;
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
            return null;
        }
    }
}
