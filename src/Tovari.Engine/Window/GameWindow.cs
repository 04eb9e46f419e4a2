using System.Diagnostics;
using SDL;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// The window in which a world lives: shows it, feeds it with input and lets real time pass. It goes on while it is
/// covered, minimised or without focus.
/// </summary>
public sealed partial class GameWindow : IDisposable
{
    private readonly World world;
    private readonly SystemWindow window;
    private readonly WindowDevice device;
    private readonly WindowInput input;
    private readonly WindowTyping typing;
    private readonly WindowEvents events;
    private readonly FramePace pace;
    private long lastStart = Stopwatch.GetTimestamp();
    private bool isClosed;

    public GameWindow(World world, string title, int width = 1280, int height = 720)
    {
        this.world = world;
        window = new SystemWindow(title, width, height);
        world.Module<Drawing>().Device = device = new WindowDevice(window);
        Device.Graphics = device.Describe();
        var devices = world.Module<InputDevices>();
        devices.Clipboard = new WindowClipboard();
        input = new WindowInput(devices);
        events = new WindowEvents(Display.InputMethod, devices);
        typing = new WindowTyping(window, devices, events);
        pace = new FramePace(world.Clock);
        Display.LastWords += world.Quit;
        WatchDrags();
    }

    /// <summary>Lets a window open sooner, if called before other work.</summary>
    public static void Prepare() => Display.Prepare();

    /// <summary>Tells what keeps the game from opening, in a window of the system's own that stays until the player has read it.</summary>
    public static unsafe void ShowFault(string title, string message)
        => SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    /// <summary>Shows the picture, best of 64 × 64 pixels, where the system lists the window.</summary>
    public void SetIcon(Texture picture) => window.SetIcon(picture);

    /// <summary>The system may take some frames for it, and may refuse.</summary>
    public void Resize(int width, int height) => window.Resize(width, height);

    /// <summary>Runs frames until the player closes the window or the program asks to quit.</summary>
    public void Run()
    {
        while (Step())
        {
        }
        world.Quit();
    }

    /// <summary>One frame with the time that passed since the last one; false when the window should close.</summary>
    public bool Step() => Step(TakeTime());

    /// <summary>One frame that counts so many seconds, however long it takes.</summary>
    public bool Step(float seconds)
    {
        asking = this;
        TakeEvents(isPlayed: true);
        asking = null;
        GoOn(seconds);
        return !world.QuitRequested && !isClosed;
    }

    /// <summary>
    /// The same where nobody looks: the window keeps its picture, the next frame waits for no clock, and what the screen's own mouse does
    /// is nobody's touch.
    /// </summary>
    public bool StepUnseen(float seconds)
    {
        TakeEvents(isPlayed: false);
        world.Step(seconds);
        device.Finish();
        return !world.QuitRequested && !isClosed;
    }

    /// <inheritdoc cref="WindowDevice.ReadCorner"/>
    public void ReadCorner(Span<uint> pixels, int width) => device.ReadCorner(pixels, width);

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
    public Texture Capture()
    {
        world.Module<Drawing>().DrawFrame();
        return device.Read();
    }

    public void Dispose()
    {
        ForgetDrags();
        Display.LastWords -= world.Quit;
        device.Dispose();
        world.Module<Drawing>().Device = new NullDevice();
        window.Dispose();
    }

    /// <summary>The seconds since the last frame began, without those that the machine slept: only Windows counts them, and nobody played then.</summary>
    private float TakeTime()
    {
        var hasSlept = TellOfSuspension();
        var now = Stopwatch.GetTimestamp();
        var seconds = hasSlept ? 0 : (float)Stopwatch.GetElapsedTime(lastStart, now).TotalSeconds;
        lastStart = now;
        return seconds;
    }

    private void GoOn(float seconds)
    {
        var isHidden = window.IsHidden;
        world.Module<Drawing>().IsUnseen = isHidden;
        world.Step(seconds);
        typing.Follow(TextInput.Active);
        pace.Wait(isHidden, window.IsFocused);
        // Black would flash up between two scenes: the last picture stays.
        if (!world.Module<Drawing>().IsBetweenScenes)
            window.Show();
    }

    private unsafe void TakeEvents(bool isPlayed)
    {
        SDL_Event it;
        while (!Display.IsLost && events.Next(&it))
        {
            switch (it.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    isClosed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    window.Measure();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when isPlayed && it.key.key == SDL_Keycode.SDLK_F11 && !it.key.repeat:
                    window.ToggleFullScreen();
                    break;
                default:
                    if (isPlayed && input.Take(it, window.PixelDensity))
                        pace.Wake();
                    break;
            }
        }
        isClosed |= Display.IsLost;
    }

    /// <summary>False when the machine didn't sleep.</summary>
    private bool TellOfSuspension()
    {
        // What passes before the first frame is loading, not sleep.
        if (world.Clock.FrameCount == 0 || DateTime.UtcNow - world.Clock.LastFrameEnd < Clock.Suspension)
            return false;
        world.SetPaused(true);
        world.SetPaused(false);
        return true;
    }
}
