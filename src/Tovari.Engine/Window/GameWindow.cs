using System.Diagnostics;
using Raylib_cs;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// The window in which a world lives: shows it, feeds it with input and lets real time pass. It goes on while it is
/// covered, minimised or without focus.
/// </summary>
public sealed class GameWindow : IDisposable
{
    private const float ShareOfSmallScreen = 0.9f;

    private readonly World world;
    private readonly WindowDevice device;
    private readonly WindowInput input;
    private readonly FramePace pace;
    private long lastStart = Stopwatch.GetTimestamp();
    private bool wasFullScreenKeyHeld;

    public GameWindow(World world, string title, int width = 1280, int height = 720)
    {
        this.world = world;
        if (!Display.IsThere())
            throw new PlatformNotSupportedException("No window can be opened: there is no display");
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new PlatformNotSupportedException("No window can be opened: the display has no OpenGL 3.3");
        FitScreen(width, height);
        Raylib.SetExitKey(KeyboardKey.Null);
        Device.Graphics = GraphicsCard.Describe();
        world.Module<Drawing>().Device = device = new WindowDevice();
        var devices = world.Module<InputDevices>();
        devices.Clipboard = new WindowClipboard();
        input = new WindowInput(devices);
        pace = new FramePace(world.Clock);
    }

    /// <summary>Shows the picture, best of 64 × 64 pixels, where the system lists the window.</summary>
    public unsafe void SetIcon(Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            Raylib.SetWindowIcon(new Image
            {
                Data = pixels, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            });
        }
    }

    /// <summary>The system may take some frames for it, and may refuse.</summary>
    public void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    /// <summary>Runs frames until the player closes the window or the program asks to quit.</summary>
    public void Run()
    {
        while (Step())
        {
        }
        world.Quit();
    }

    /// <summary>One frame with the time that passed since the last one; false when the window should close.</summary>
    public bool Step()
    {
        TellOfSuspension();
        var now = Stopwatch.GetTimestamp();
        var seconds = (float)Stopwatch.GetElapsedTime(lastStart, now).TotalSeconds;
        lastStart = now;
        return Step(seconds);
    }

    /// <summary>One frame that counts so many seconds, however long it takes.</summary>
    public bool Step(float seconds)
    {
        Raylib.BeginDrawing();
        if (input.Poll())
            pace.Wake();
        world.Module<Drawing>().IsUnseen = FramePace.IsHidden;
        world.Step(seconds);
        FollowFullScreenKey();
        pace.Wait();
        // Shows the picture and reads the system's events.
        Raylib.EndDrawing();
        return !world.QuitRequested && !Raylib.WindowShouldClose();
    }

    /// <summary>
    /// The same where nobody looks: the window keeps its picture, the next frame waits for no clock, and what the screen's own mouse does
    /// is nobody's touch.
    /// </summary>
    public bool StepUnseen(float seconds)
    {
        world.Step(seconds);
        GraphicsCard.Flush();
        Raylib.PollInputEvents();
        return !world.QuitRequested && !Raylib.WindowShouldClose();
    }

    /// <summary>Draws the world as it is now and writes the picture as a PNG file.</summary>
    public void Capture(string path)
    {
        var picture = Capture();
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), picture.Pixels);
        using var pixels = image.PeekPixels()!;
        using var file = File.Create(path);
        // A sixth smaller would take several times as long, and nobody keeps these for long.
        pixels.Encode(file, new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 1));
    }

    /// <summary>Draws the world as it is now; the picture is nobody's but the caller's.</summary>
    public unsafe Texture Capture()
    {
        world.Module<Drawing>().DrawFrame();
        var (width, height) = (device.Width, device.Height);
        var pixels = Rlgl.ReadScreenPixels(width, height);
        var picture = new Texture("Capture", width, height, new ReadOnlySpan<byte>(pixels, width * height * 4).ToArray());
        Raylib.MemFree(pixels);
        return picture;
    }

    public void Dispose()
    {
        device.Dispose();
        world.Module<Drawing>().Device = new NullDevice();
        Raylib.CloseWindow();
    }

    /// <summary>On a screen smaller than the window the whole window shows, with room for its frame.</summary>
    private static void FitScreen(int width, int height)
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (screenWidth, screenHeight) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        var share = Math.Min((float)screenWidth / width, (float)screenHeight / height);
        if (share is <= 0 or >= 1)
            return;
        var (fitWidth, fitHeight) = ((int)(width * share * ShareOfSmallScreen), (int)(height * share * ShareOfSmallScreen));
        Raylib.SetWindowSize(fitWidth, fitHeight);
        Raylib.SetWindowPosition((screenWidth - fitWidth) / 2, (screenHeight - fitHeight) / 2);
    }

    private void TellOfSuspension()
    {
        // What passes before the first frame is loading, not sleep.
        if (world.Clock.FrameCount == 0 || DateTime.UtcNow - world.Clock.LastFrameEnd < Clock.Suspension)
            return;
        world.SetPaused(true);
        world.SetPaused(false);
    }

    /// <summary>F11 fills the screen and gives it back. A key that is kept down counts once.</summary>
    private void FollowFullScreenKey()
    {
        var isHeld = Input.IsKeyHeld(Key.F11);
        if (isHeld && !wasFullScreenKeyHeld)
            Raylib.ToggleBorderlessWindowed();
        wasFullScreenKeyHeld = isHeld;
    }
}
