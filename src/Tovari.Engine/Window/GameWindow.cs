using System.Diagnostics;
using SDL;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// The window of a world: shows the world, passes input to it and runs its frames. The game continues while the window is covered, minimised or
/// without focus.
/// </summary>
public sealed partial class GameWindow : IDisposable
{
    private readonly World world;
    private readonly SystemWindow window;
    private readonly OpenGLDevice device;
    private readonly WindowInput input;
    private readonly WindowTextInput textInput;
    private readonly WindowEvents events;
    private readonly FramePace pace;
    private long lastFrameStart = Stopwatch.GetTimestamp();
    private bool isClosed;

    public GameWindow(World world, string title, int width = 1280, int height = 720)
    {
        this.world = world;
        window = new SystemWindow(title, width, height);
        world.Module<Drawing>().Device = device = new OpenGLDevice(window);
        Device.Graphics = device.GetGraphicsInfo();
        var devices = world.Module<InputDevices>();
        devices.Clipboard = new WindowClipboard();
        input = new WindowInput(devices);
        events = new WindowEvents(Display.InputMethod, devices);
        textInput = new WindowTextInput(window, devices, events);
        pace = new FramePace(world.Clock);
        Display.DesktopSessionEndHandler += world.CallQuitHooks;
        WatchDrags();
    }

    /// <summary>On Linux, starts to query the desktop in the background, so that the window opens sooner.</summary>
    public static void Prepare() => Display.StartQueries();

    /// <summary>Shows an error in a message box of the system and waits until the player closes it.</summary>
    public static unsafe void ShowError(string title, string message)
        => SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    public void SetIcon(Texture picture) => window.SetIcon(picture);

    /// <summary>Requests a new size, in pixels. The system may need some frames for it, or refuse it.</summary>
    public void Resize(int width, int height) => window.Resize(width, height);

    /// <summary>Runs frames until the window closes or the game quits, then calls <c>OnQuit</c> of the components.</summary>
    public void Run()
    {
        while (Step())
        {
        }
        world.CallQuitHooks();
    }

    /// <summary>Runs a frame in real time. Returns false when the window should close.</summary>
    public bool Step() => Step(MeasureFrameTime());

    /// <summary>Runs a frame that counts as this many seconds, however long it takes. Returns false when the window should close.</summary>
    public bool Step(float seconds)
    {
        redrawTarget = this;
        ProcessEvents(isInteractive: true);
        redrawTarget = null;
        RunFrame(seconds);
        return !world.QuitRequested && !isClosed;
    }

    /// <summary>
    /// Like <see cref="Step(float)"/>, but for automatic play: the frame isn't shown, the next one can follow immediately, and input at the
    /// window is ignored.
    /// </summary>
    public bool StepWithoutDisplay(float seconds)
    {
        ProcessEvents(isInteractive: false);
        world.Step(seconds);
        device.Finish();
        return !world.QuitRequested && !isClosed;
    }

    /// <inheritdoc cref="OpenGLDevice.ReadBottomLeftPixels"/>
    public void ReadBottomLeftPixels(Span<uint> pixels, int width) => device.ReadBottomLeftPixels(pixels, width);

    /// <summary>Draws the world as it is now and writes the picture as a PNG file.</summary>
    public void Capture(string path)
    {
        var picture = Capture();
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque), picture.Pixels);
        using var pixels = image.PeekPixels()!;
        using var file = File.Create(path);
        // The fastest compression: a stronger one takes several times as long, and makes the file only slightly smaller.
        pixels.Encode(file, new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 1));
    }

    /// <summary>Returns a picture of the world as it is now.</summary>
    public Texture Capture()
    {
        world.Module<Drawing>().DrawFrame();
        return device.Read();
    }

    public void Dispose()
    {
        StopWatchingDrags();
        Display.DesktopSessionEndHandler -= world.CallQuitHooks;
        device.Dispose();
        world.Module<Drawing>().Device = new NullDevice();
        window.Dispose();
    }

    /// <summary>
    /// Returns the seconds since the last call, or 0 if the machine has slept since then, because timestamps on Windows include the time of the
    /// sleep.
    /// </summary>
    private float MeasureFrameTime()
    {
        var hasSlept = NotifyIfMachineSlept();
        var now = Stopwatch.GetTimestamp();
        var seconds = hasSlept ? 0 : (float)Stopwatch.GetElapsedTime(lastFrameStart, now).TotalSeconds;
        lastFrameStart = now;
        return seconds;
    }

    private void RunFrame(float seconds)
    {
        var isHidden = window.IsHidden;
        world.Module<Drawing>().IsPaused = isHidden;
        world.Step(seconds);
        textInput.Update(TextInput.Active);
        pace.Wait(isHidden, window.IsFocused);
        // Between two scenes, the last picture stays on the screen, because a black one would flicker.
        if (!world.Module<Drawing>().IsBetweenScenes)
            window.Show();
    }

    private unsafe void ProcessEvents(bool isInteractive)
    {
        SDL_Event it;
        while (!Display.IsConnectionLost && events.TryRead(&it))
        {
            switch (it.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    isClosed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    window.Measure();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when isInteractive && it.key.key == SDL_Keycode.SDLK_F11 && !it.key.repeat:
                    window.ToggleFullScreen();
                    break;
                default:
                    if (isInteractive && input.Process(it, window.PixelDensity))
                        pace.RegisterInput();
                    break;
            }
        }
        isClosed |= Display.IsConnectionLost;
    }

    /// <summary>Notifies the components if the machine has slept. Returns whether it has.</summary>
    private bool NotifyIfMachineSlept()
    {
        // Time before the first frame is spent on loading, not on sleep.
        if (world.Clock.FrameCount == 0 || DateTime.UtcNow - world.Clock.LastFrameEnd < Clock.SuspensionThreshold)
            return false;
        world.SetPaused(true);
        world.SetPaused(false);
        return true;
    }
}
