using System.Diagnostics;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// The running game that the steps control. At normal speed, each frame counts as a sixtieth of a second, however long it takes. So a walk has the
/// same result on a busy machine and, if nobody watches the window, can run faster than real time.
/// </summary>
public sealed class WalkGame : IDisposable
{
    /// <summary>Highest speed at which an object counts as standing still, in pixels per frame. Steps wait until faster objects slow down.</summary>
    private const float MaxRestingSpeed = 2;

    /// <summary>The layer for objects of the steps "show" and "sheets".</summary>
    private const int LayerOfShownObjects = 31;

    /// <summary>
    /// Usual interval between drawn frames if nobody watches the window, in frames. They are drawn at reduced size, which is enough to reveal errors
    /// in the drawing code.
    /// </summary>
    private const int FramesPerDrawing = 60;

    /// <summary>
    /// Usual interval between runs of the drawing code if nobody watches the window, in frames. Most of these runs draw nothing, but test the code
    /// with objects that are visible only briefly.
    /// </summary>
    private const int FramesPerDrawingCodeRun = 10;

    /// <summary>Frames to wait for each resize. The desktop takes a varying time, but a fixed number of frames makes the walk repeatable.</summary>
    private const int FramesPerResize = 120;

    /// <summary>Real time in which the desktop should finish a resize.</summary>
    private static readonly TimeSpan RealTimePerResize = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Shortest real duration of a frame if the answers of the server arrive over the network. With shorter frames, the game would run ahead of the
    /// answers.
    /// </summary>
    private static readonly TimeSpan MinFrameTimeWithServer = TimeSpan.FromMilliseconds(2);

    private readonly World world;
    private readonly GameWindow window;
    private readonly string pictureFolder;
    private readonly VisibilityChecker visibilityChecker;
    private readonly TapChecker tapChecker;
    private readonly IWalkServer? server;
    private readonly List<string> errors = [];
    private readonly FrameSkippingDevice? frameSkippingDevice;
    private readonly SoundChecker soundChecker;
    private readonly List<(double At, Action Do)> plannedActions = [];
    private long lastFrameTimestamp;

    /// <summary>An empty task that the last frame started. It completes when the thread pool has time for it.</summary>
    private Task threadPoolTask = Task.CompletedTask;

    /// <param name="isWatched">Whether somebody watches the window. Otherwise frames don't wait for the real time, and few of them are drawn.</param>
    public WalkGame(World world, GameWindow window, string pictureFolder, TextWriter output, bool isWatched = false)
        : this(world, window, pictureFolder, output, isWatched, new WalkClock(), null)
    {
    }

    internal WalkGame(World world, GameWindow window, string pictureFolder, TextWriter output, bool isWatched, WalkClock clock, IWalkServer? server)
    {
        (Clock, this.server) = (clock, server);
        server?.SetServerConnector();
        (this.world, this.window) = (world, window);
        this.pictureFolder = pictureFolder;
        Output = output;
        visibilityChecker = new VisibilityChecker(world);
        tapChecker = new TapChecker(world);
        soundChecker = new SoundChecker(world);
        Input = new WalkInput(this, world);
        SideEffectChecker = new SideEffectChecker(this);
        DebugLog.Received += OnLogged;
        // Planned actions run inside a frame, as the handlers of the server's answers do.
        world.AddToStage(FrameStage.Start, RunPlannedActions);
        world.Clock.IsDeterministic = !isWatched;
        if (!isWatched)
        {
            var drawing = world.Module<Drawing>();
            drawing.Device = frameSkippingDevice = new FrameSkippingDevice(drawing.Device);
        }
        // Anchored objects get their final positions only in the first frame.
        RunFrame();
    }

    /// <summary>Default time limit of the steps that wait for something, in seconds.</summary>
    public float DefaultTimeout { get; init; } = 10;

    /// <summary>Checks frames for visual faults; null if that is off.</summary>
    internal FrameMonitor? FrameMonitor { get; init; }

    /// <summary>The server of the walk. Throws a <see cref="StepException"/> if there is none.</summary>
    internal IWalkServer Server => server ?? throw new StepException("The walk has no server: add a \"server\" step");

    internal bool HasServer => server != null;

    internal TextWriter Output { get; }

    internal WalkInput Input { get; }

    internal SideEffectChecker SideEffectChecker { get; }

    internal bool HasPlannedActions => plannedActions.Count > 0;

    /// <summary>The clock of the game and of a server in this process.</summary>
    internal WalkClock Clock { get; }

    /// <inheritdoc cref="FrameSkippingDevice.LoadsAllTextures"/>
    internal bool LoadsAllTextures { set => frameSkippingDevice?.LoadsAllTextures = value; }

    /// <summary>The game's speed as a multiple of its normal speed.</summary>
    internal float Speed { get; set; } = 1;

    /// <summary>Duration of a frame in the game's time, in seconds.</summary>
    internal float FrameTime => Speed / 60;

    public void Dispose() => DebugLog.Received -= OnLogged;

    /// <summary>Adds the gift to the server's record of the player, if there is a server.</summary>
    internal void AddGiftOnServer(Gift gift) => server?.AddGift(gift);

    /// <summary>Runs frames for this number of seconds of the game's time.</summary>
    internal void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= FrameTime)
            RunFrame();
    }

    internal void RunFrame() => RunFrame(FrameTime);

    internal void RunFrame(float seconds)
    {
        WaitForBackgroundWork();
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        if (frameSkippingDevice != null)
        {
            frameSkippingDevice.DrawingMode = FrameMonitor != null || world.Clock.FrameCount % FramesPerDrawing == 0 ? DrawingMode.Small : DrawingMode.Off;
            world.Module<Drawing>().IsPaused = FrameMonitor == null && !frameSkippingDevice.LoadsAllTextures && world.Clock.FrameCount % FramesPerDrawingCodeRun != 0;
        }
        if (server != null)
        {
            if (!server.AnswersBeforeNextFrame)
                WaitForNetworkThreads();
            server.RunFrame();
        }
        if (!(frameSkippingDevice == null ? window.Step(seconds) : window.StepWithoutDisplay(seconds)))
            throw new StepException("The game has quit before the end of the walk");
        soundChecker.Check(seconds);
        if (errors.Count > 0)
            throw new StepException($"The game logged an error: {errors[0]}");
        if (server?.TakeError() is { } error)
            throw new StepException($"The server had an error: {error}");
        FrameMonitor?.CheckFrame(Speed);
    }

    /// <summary>Runs the action after this number of seconds, while other steps run.</summary>
    internal void RunLater(float seconds, Action action) => plannedActions.Add((Time.ClampedRealNow + seconds, action));

    private void RunPlannedActions()
    {
        while (plannedActions.FindIndex(static plan => plan.At <= Time.ClampedRealNow) is var due and >= 0)
        {
            var action = plannedActions[due].Do;
            plannedActions.RemoveAt(due);
            action();
        }
    }

    /// <summary>Simulates that the player's machine sleeps for this time, while the server keeps running.</summary>
    internal void Sleep(TimeSpan span)
    {
        // A server without a network connection answers the player's last requests before the sleep.
        server?.RunFrame();
        Clock.Advance(span);
        server?.RunFrame();
        // The game calculates the duration of the sleep from the end of the last frame.
        world.Clock.LastFrameEnd -= span;
        world.SetPaused(true);
        if (server == null)
            world.SetPaused(false);
        else
            server.WakeClient(span, () => world.SetPaused(false));
    }

    /// <summary>Runs frames until the function returns null. Fails the step with the last obstacle when the time is up.</summary>
    internal void WaitForCondition(float seconds, Func<string?> findObstacle)
    {
        // Files load in real time, animations run in the game's time: the limit must have passed in both.
        var start = Stopwatch.GetTimestamp();
        for (var passed = 0f; findObstacle() is { } obstacle; passed += FrameTime)
        {
            if (passed >= seconds && Stopwatch.GetElapsedTime(start).TotalSeconds >= seconds)
            {
                // Finds inactive objects, too: if the target is one of them, the message can say so.
                visibilityChecker.IncludesInactive = true;
                throw new StepException(findObstacle() ?? obstacle);
            }
            RunFrame();
        }
    }

    /// <summary>Returns why the target isn't visible; null if it is.</summary>
    internal string? FindReasonHidden(Target target)
        => FindReasonUnavailable(target, static _ => null, out _);

    /// <summary>Returns where the target is visible; null if it isn't.</summary>
    internal string? DescribeIfVisible(Target target)
        => FindReasonUnavailable(target, static _ => null, out var place) == null ? $"{target} can be seen at {FormatPixel(place)}" : null;

    /// <summary>Waits until a touch would reach the target, and returns its position in pixels from the bottom left.</summary>
    internal Vector2 WaitUntilTappable(Target target) => WaitForTarget(target, it => tapChecker.FindReasonUnreachable(it.Object, it.Box.Middle));

    /// <summary>Taps the target. As a player would, repeats a tap that the game may have ignored because it was loading.</summary>
    internal void Tap(Target target)
    {
        while (!Input.Tap(WaitUntilTappable(target)))
        {
        }
    }

    /// <summary>Waits only until the target is visible and doesn't move: objects can also be dropped on a target that takes no touches.</summary>
    internal Vector2 WaitUntilVisible(Target target) => WaitForTarget(target, static _ => null);

    /// <summary>
    /// Writes the names, texts and positions of visible objects in the target, or in the whole scene if the target is null or not visible.
    /// </summary>
    internal void WriteVisibleObjects(Target? target) => new Listing(visibilityChecker, Output).Write(target == null ? null : visibilityChecker.Find(target).FirstOrDefault(s => s.HiddenReason == null)?.Object);

    /// <summary>Shows a template, for authors who work on one that no screen opens yet.</summary>
    internal void ShowTemplate(string path)
    {
        if (world.Module<AssetStore>().Load<Template>(path, allowNull: true) is not { } template)
            throw new StepException($"There is no template {path}");
        Scene.Instantiate(template, AddEmptyScreen().Transform).SetLayerRecursively(LayerOfShownObjects);
        RunFrame();
    }

    /// <summary>
    /// Takes pictures of all sprites whose atlases are in the folders, with many sprites on each picture, so that authors can see every building at
    /// every level without building it in the game.
    /// </summary>
    internal void TakeSpritePictures(string name, List<string> folders)
    {
        const int columns = 15;
        const int rows = 8;
        // In units of the UI, which is 1280 units wide and 720 high if the window has 1920x1080 pixels.
        var (cell, store) = (new Vector2(1280f / columns, 720f / rows), world.Module<AssetStore>());
        var sprites = store.Packs.SelectMany(static pack => pack.Names)
            .Where(asset => asset.EndsWith(".atlas", StringComparison.OrdinalIgnoreCase) && folders.Exists(f => asset.StartsWith(f, StringComparison.OrdinalIgnoreCase)))
            .SelectMany(asset => store.Load<SpriteAtlas>(asset)!.Sprites).OrderBy(static sprite => sprite.Name, StringComparer.Ordinal).ToList();
        if (sprites.Count == 0)
            throw new StepException($"There are no sprites in {string.Join(" or ", folders)}");
        var (width, height) = (Screen.Width, Screen.Height);
        Resize(1920, 1080);
        foreach (var (number, page) in sprites.Chunk(columns * rows).Index())
        {
            var screen = AddEmptyScreen();
            foreach (var (i, sprite) in page.Index())
            {
                var widget = new SceneObject(sprite.Name, screen.Transform) { Layer = LayerOfShownObjects }.AddComponent<SpriteWidget>();
                widget.Sprite = sprite;
                widget.Size = widget.NaturalSize * Math.Min((cell.X - 4) / widget.NaturalSize.X, (cell.Y - 4) / widget.NaturalSize.Y);
                widget.Transform.LocalPosition = new Vector3((i % columns + 0.5f) * cell.X - 640, 360 - (i / columns + 0.5f) * cell.Y, 0);
            }
            RunFrame();
            Output.WriteLine(TakePicture($"{name}-{number + 1}"));
            Scene.DestroyNow(screen);
        }
        Resize(width, height);
    }

    /// <summary>Plays an effect without the attack or skill that it belongs to.</summary>
    internal void PlayEffect(string path, Vector2 pixel)
    {
        if (!world.Module<AssetStore>().Contains<Template>(path))
            throw new StepException($"There is no template {path}");
        var place = Vector3.Zero;
        if (GameEnvironment.GetMainCamera()?.GetScreenRay(pixel).TryHit(new Plane(Vector3.UnitY, 0), out place) != true)
            throw new StepException("Effects can only be played on the field of a base or battle, but none is visible");
        FXPool.GetInstance(path, null).Transform.Position = place;
    }

    /// <summary>Adds an empty screen in front of everything else.</summary>
    private static SceneObject AddEmptyScreen()
    {
        var root = new SceneObject("Shown") { Layer = LayerOfShownObjects }.AddComponent<InterfaceRoot>();
        (root.Camera!.Depth, root.Camera.ClearColor) = (1000, new Color(0.45f, 0.5f, 0.55f));
        root.SceneObject.AddComponent<Panel>();
        return root.SceneObject;
    }

    /// <summary>Returns the path of a file in the folder for pictures, and creates the folder.</summary>
    internal string GetPicturePath(string name)
    {
        var file = Path.Combine(pictureFolder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }

    internal string TakePicture(string name)
    {
        var file = GetPicturePath(Path.HasExtension(name) ? name : name + ".png");
        frameSkippingDevice?.DrawingMode = DrawingMode.Full;
        window.Capture(file);
        return file;
    }

    internal void Resize(int width, int height)
    {
        window.Resize(width, height);
        var end = world.Clock.FrameCount + FramesPerResize;
        WaitForCondition(DefaultTimeout, () =>
        {
            if ((Screen.Width, Screen.Height) == (width, height))
                return null;
            Thread.Sleep(RealTimePerResize / FramesPerResize);
            return $"The window keeps the size {Screen.Width}x{Screen.Height}";
        });
        while (world.Clock.FrameCount < end)
            RunFrame();
        // Shows one frame, because only that resizes the window's buffer. Otherwise the next pictures would be cut off.
        if (frameSkippingDevice != null)
            window.Step(FrameTime);
        // Some objects, such as the thumbs of scroll bars, adapt to the new size a frame later than the rest of the interface.
        RunFrame();
    }

    /// <summary>
    /// If nobody watches the window, waits for background threads and web requests, so that their results arrive in the same frame in every run.
    /// </summary>
    private void WaitForBackgroundWork()
    {
        if (!world.Clock.IsDeterministic)
            return;
        ThreadUtils.WaitAllThreads();
        WebRequest.AllRequestsEnded.Wait();
    }

    private void WaitForNetworkThreads()
    {
        // Waits until the thread pool has time. On a busy machine, the connection could otherwise fall behind the frames.
        threadPoolTask.Wait();
        threadPoolTask = Task.Run(static () => { });
        var left = MinFrameTimeWithServer - Stopwatch.GetElapsedTime(lastFrameTimestamp);
        if (left > TimeSpan.Zero)
            Thread.Sleep(left);
        lastFrameTimestamp = Stopwatch.GetTimestamp();
    }

    private Vector2 WaitForTarget(Target target, Func<VisibilityResult, string?> findObstacle)
    {
        // NaN, so that the target counts as moving until two of its positions are known.
        var (last, place) = (new Vector2(float.NaN), default(Vector2));
        WaitForCondition(DefaultTimeout, () =>
        {
            if (FindReasonUnavailable(target, findObstacle, out place) is { } obstacle)
                return obstacle;
            var moved = Vector2.Distance(last, place);
            last = place;
            return moved <= MaxRestingSpeed ? null : $"{target} is still moving";
        });
        return place;
    }

    /// <summary>
    /// Returns null and the position of the first match without an obstacle. If all matches have one, returns the obstacle of the first visible match
    /// or, if none is visible, of the first match. Visible ones are preferred because the first match is often the inactive object from which the
    /// rows of a list are copied.
    /// </summary>
    private string? FindReasonUnavailable(Target target, Func<VisibilityResult, string?> findObstacle, out Vector2 place)
    {
        if (target is Target.Pixel pixel)
        {
            place = new Vector2(pixel.Position.X, Screen.Height - pixel.Position.Y);
            return place.X < Screen.Width && place.Y > 0 ? null : "The point is outside the screen";
        }
        string? first = null;
        var isFirstVisible = false;
        foreach (var found in visibilityChecker.Find(target))
        {
            place = found.Box.Middle;
            var obstacle = found.HiddenReason ?? findObstacle(found);
            if (obstacle == null)
                return null;
            var isVisible = found.HiddenReason == null;
            if (first == null || isVisible && !isFirstVisible)
                (first, isFirstVisible) = ($"{target} exists, but {obstacle}", isVisible);
        }
        place = default;
        return first ?? (target is Target.ShownText ? $"There is no text {target}" : $"There is no object {target}");
    }

    private static string FormatPixel(Vector2 pixel) => $"{pixel.X:F0},{Screen.Height - pixel.Y:F0}";

    private void OnLogged(LogEntry entry)
    {
        if (entry.Kind == LogKind.Exception)
            errors.Add(entry.Text);
    }
}
