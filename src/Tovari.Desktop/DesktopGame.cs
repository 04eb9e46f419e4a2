using Tovari.Engine;

namespace Tovari.Desktop;

/// <summary>
/// The game as it stands on the desk: its window is open and its first scene is built. Whoever opened it runs the
/// frames: <see cref="Program"/> until the player leaves, tools as they like.
/// </summary>
public sealed class DesktopGame : IDisposable
{
    public const string Title = "トヴァリ戦記";

    /// <summary>Names a server to play on, as host:port.</summary>
    public const string ServerVariable = "TOVARI_SERVER";

    /// <summary>What the machine lacks is told by a <see cref="PlatformNotSupportedException"/> or an <see cref="IOException"/>.</summary>
    public DesktopGame()
    {
        if (!Storage.ClaimDataFolder())
            throw new RunningAlreadyException();
        // To look through the machine's fonts takes as long as all that comes before the window.
        Task.Run(static () => Font.Sans);
        GameWindow.Prepare();
        SceneNames.Define();
        World = new World();
        try
        {
            var folder = Path.Combine(AppContext.BaseDirectory, "content");
            // Half a game would load for ever, or stop in a battle.
            if (AssetPackList.FindFault(folder) is { } fault)
            {
                // A machine without a display reads this at least.
                Console.Error.WriteLine($"The game's content is missing or damaged: {Path.Combine(folder, fault)}");
                Window = new GameWindow(World, Title);
                NativeDialog.Show(Title, "ゲームデータが足りないか、壊れています。\nゲームを入れ直してください。", "終了", _ => World.RequestQuit());
                return;
            }
            Rehearsal.BeginOpening(folder);
            var assets = World.Module<AssetStore>();
            assets.OpenFolder(folder);
            if (Environment.GetEnvironmentVariable(ServerVariable) is { Length: > 0 } server)
                GameEnvironment.UseServer(server);
            // The title shows them, and the window takes its time.
            assets.Prepare("LocalData/UI/Textures/Title/");
            assets.Prepare("UI/UIResource/Images/Atlases/Common");
            // Better no window than one without a word in it.
            _ = Font.Sans;
            Window = new GameWindow(World, Title);
            Window.SetIcon(assets.Load<Texture>("LocalData/App/Icon")!);
            AudioDevice.Open(World.Module<Sound>());
            // The server keeps the player's switch for notices: without it nobody could turn them off.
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
