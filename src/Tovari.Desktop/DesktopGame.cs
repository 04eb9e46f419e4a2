using Tovari.Engine;

namespace Tovari.Desktop;

/// <summary>The game on a desktop computer. The constructor opens the window and loads the first scene; the caller runs the frames.</summary>
public sealed class DesktopGame : IDisposable
{
    public const string Title = "トヴァリ戦記";

    /// <summary>The environment variable with the server to play on, as host or host:port.</summary>
    public const string ServerVariable = "TOVARI_SERVER";

    /// <summary>
    /// Throws a <see cref="PlatformNotSupportedException"/>, <see cref="IOException"/>, <see cref="InvalidDataException"/> or
    /// <see cref="UnauthorizedAccessException"/> if the game can't start.
    /// </summary>
    public DesktopGame()
    {
        if (!Storage.LockDataFolder())
            throw new RunningAlreadyException();
        // On a background thread, because searching the system's fonts takes long.
        Task.Run(static () => Font.Sans);
        GameWindow.Prepare();
        TemplateNames.Register();
        World = new World();
        try
        {
            var folder = Path.Combine(AppContext.BaseDirectory, "content");
            // Without this check, the game would only notice a missing file when it needs it, for example in the middle of a battle.
            if (AssetPackList.FindDamagedFile(folder) is { } damagedFile)
            {
                // Printed first, because opening the window fails on a machine without a display.
                Console.Error.WriteLine($"The game's content is missing or damaged: {Path.Combine(folder, damagedFile)}");
                Window = new GameWindow(World, Title);
                BuiltInDialog.Show(Title, "ゲームデータが足りないか、壊れています。\nゲームを入れ直してください。", "終了", _ => World.RequestQuit());
                return;
            }
            JitWarmup.PrepareOpening(folder);
            var assets = World.Module<AssetStore>();
            assets.AddPacksFromFolder(folder);
            if (Environment.GetEnvironmentVariable(ServerVariable) is { Length: > 0 } server)
                GameEnvironment.UseServer(server);
            // Reads the pictures of the title screen in the background while the window opens.
            assets.PreloadPictures("LocalData/UI/Textures/Title/");
            assets.PreloadPictures("UI/UIResource/Images/Atlases/Common");
            // Throws if no installed font has Japanese letters, so that no window without text opens.
            _ = Font.Sans;
            Window = new GameWindow(World, Title);
            Window.SetIcon(assets.Load<Texture>("LocalData/App/Icon")!);
            AudioDevice.Open(World.Module<Sound>());
            // Only with a server, because the server stores the setting with which the player turns notifications off.
            if (GameEnvironment.GetVokSettings().UseNetWork)
                LocalNotificationUtilities.Device = new DesktopNotices();
            World.LoadScene(static _ =>
            {
                new SceneObject("Errors").AddComponent<ExceptionHandlerComponent>();
                new SceneObject("Start").AddComponent<TransitionSceneComponent>();
            });
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public World World { get; }

    public GameWindow Window { get; } = null!;

    public void Dispose()
    {
        AudioDevice.Close();
        Window?.Dispose();
        World.Dispose();
    }
}
