using System.Diagnostics;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// The running game under the steps. Each frame counts a sixtieth of a second however long it takes, so that a walk goes
/// the same way on a busy machine and, where nobody watches, as fast as the machine can.
/// </summary>
public sealed class WalkGame : IDisposable
{
    /// <summary>What moves faster, in pixels a frame, is waited for.</summary>
    private const float StandsStill = 2;

    /// <summary>The game has no use for it, so that only what was put there shows.</summary>
    private const int LayerOfShown = 31;

    /// <summary>Where nobody watches, one frame in so many is drawn, in small: often enough for a fault in drawing to show.</summary>
    private const int FramesToDrawn = 60;

    /// <summary>Between those, cameras still gather what they see this often, so that nobody who shows for a moment goes unasked.</summary>
    private const int FramesToGathered = 10;

    /// <summary>The desktop takes its time. With as many frames each time, the same walk goes the same way all the same.</summary>
    private const int FramesToResize = 120;

    /// <summary>Of the real clock, by which the desktop answers.</summary>
    private static readonly TimeSpan TimeToResize = TimeSpan.FromSeconds(2);

    /// <summary>A server needs its time to answer: a game that ran away from it would ask for what isn't there yet.</summary>
    private static readonly TimeSpan ShortestFrameOnServer = TimeSpan.FromMilliseconds(2);

    private readonly World world;
    private readonly GameWindow window;
    private readonly string pictures;
    private readonly Sight sight;
    private readonly Touches touches;
    private readonly IWalkServer? server;
    private readonly List<string> errors = [];
    private readonly Shutter? shutter;
    private readonly Ear ear;
    private readonly List<(double At, Action Do)> plans = [];
    private long lastFrame;

    /// <summary>Ends once a thread beside the frames has had its turn since the last one.</summary>
    private Task turn = Task.CompletedTask;

    /// <param name="isWatched">Else frames don't wait for the clock, and few of them are drawn.</param>
    public WalkGame(World world, GameWindow window, string pictures, TextWriter output, bool isWatched = false)
        : this(world, window, pictures, output, isWatched, new WalkClock(), null)
    {
    }

    internal WalkGame(World world, GameWindow window, string pictures, TextWriter output, bool isWatched, WalkClock clock, IWalkServer? server)
    {
        (Clock, this.server) = (clock, server);
        server?.Join();
        (this.world, this.window) = (world, window);
        this.pictures = pictures;
        Output = output;
        sight = new Sight(world);
        touches = new Touches(world);
        ear = new Ear(world);
        Hand = new WalkHand(this, world);
        Witness = new Witness(this);
        DebugLog.Received += Note;
        // What comes by itself comes in the middle of a frame, as answers of a server do.
        world.At(FrameStage.Start, DoPlans);
        world.Clock.IsSteady = !isWatched;
        if (!isWatched)
        {
            var drawing = world.Module<Drawing>();
            drawing.Device = shutter = new Shutter(drawing.Device);
        }
        // The first picture is needed to know where things are.
        Step();
    }

    /// <summary>The seconds for which steps wait, unless they say otherwise.</summary>
    public float Patience { get; init; } = 10;

    /// <summary>It wants to see every frame.</summary>
    internal Eye? Eye { get; init; }

    /// <summary>The one that the walk has asked for.</summary>
    internal IWalkServer Server => server ?? throw new StepException("The walk has no server: one of its lines must say so");

    internal bool HasServer => server != null;

    internal TextWriter Output { get; }

    internal WalkHand Hand { get; }

    internal Witness Witness { get; }

    internal bool HasPlans => plans.Count > 0;

    /// <summary>That of the game and, if there is one, of the server.</summary>
    internal WalkClock Clock { get; }

    /// <inheritdoc cref="Shutter.HoldsPictures"/>
    internal bool HoldsPictures { set => shutter?.HoldsPictures = value; }

    /// <summary>How much faster than the clock the game runs.</summary>
    internal float Speed { get; set; } = 1;

    /// <summary>Seconds of the game's time.</summary>
    internal float FrameTime => Speed / 60;

    public void Dispose() => DebugLog.Received -= Note;

    /// <summary>What the walk does to the player, a server must know.</summary>
    internal void GiveOnServer(Gift gift) => server?.Give(gift);

    /// <summary>Runs the frames of so many seconds of the game's time.</summary>
    internal void Wait(float seconds)
    {
        for (var left = seconds; left > 0; left -= FrameTime)
            Step();
    }

    internal void Step() => Step(FrameTime);

    internal void Step(float seconds)
    {
        WaitForWork();
        Clock.Move(TimeSpan.FromSeconds(seconds));
        if (shutter != null)
        {
            shutter.Opening = Eye != null || world.Clock.FrameCount % FramesToDrawn == 0 ? Opening.Small : Opening.Closed;
            world.Module<Drawing>().IsUnseen = Eye == null && !shutter.HoldsPictures && world.Clock.FrameCount % FramesToGathered != 0;
        }
        if (server != null)
        {
            if (!server.AnswersAtOnce)
                KeepPace();
            server.PassFrame();
        }
        if (!(shutter == null ? window.Step(seconds) : window.StepUnseen(seconds)))
            throw new StepException("The game has ended");
        ear.Listen(seconds);
        if (errors.Count > 0)
            throw new StepException($"The game logged an error: {errors[0]}");
        if (server?.TakeError() is { } error)
            throw new StepException($"The server had an error: {error}");
        Eye?.Look(Speed);
    }

    /// <summary>Does it in so many seconds, whatever the walk does then.</summary>
    internal void Plan(float seconds, Action action) => plans.Add((Time.SeenNow + seconds, action));

    private void DoPlans()
    {
        while (plans.FindIndex(static plan => plan.At <= Time.SeenNow) is var due and >= 0)
        {
            var action = plans[due].Do;
            plans.RemoveAt(due);
            action();
        }
    }

    /// <summary>The machine stands still for so long while the world and its servers go on.</summary>
    internal void Sleep(TimeSpan span)
    {
        // What he has just done is on its way, and doesn't sleep with him.
        server?.PassFrame();
        Clock.Move(span);
        server?.PassFrame();
        world.Clock.LastFrameEnd -= span;
        world.SetPaused(true);
        if (server == null)
            world.SetPaused(false);
        else
            server.Wake(span, () => world.SetPaused(false));
    }

    /// <summary>Runs frames until the question finds no obstacle any more.</summary>
    internal void WaitUntilFree(float seconds, Func<string?> findObstacle)
    {
        // Files are loaded by the real clock, animations run by that of the game: both must have had their time.
        var start = Stopwatch.GetTimestamp();
        for (var passed = 0f; findObstacle() is { } obstacle; passed += FrameTime)
        {
            if (passed >= seconds && Stopwatch.GetElapsedTime(start).TotalSeconds >= seconds)
            {
                // What is switched off can't have ended the wait, but it may tell why there was no end.
                sight.LooksEverywhere = true;
                throw new StepException(findObstacle() ?? obstacle);
            }
            Step();
        }
    }

    /// <summary>Why a player doesn't see it; null when he does.</summary>
    internal string? WhyHidden(Target target)
        => TryFind(target, static _ => null, out _);

    internal string? WhyVisible(Target target)
        => TryFind(target, static _ => null, out var place) == null ? $"{target} can be seen at {ToPicture(place)}" : null;

    /// <summary>Waits until a touch would reach it, and gives that place in pixels from the bottom left.</summary>
    internal Vector2 Reach(Target target) => Reach(target, it => touches.FindObstacle(it.Object, it.Box.Middle));

    /// <summary>As a player does, it tries again when something was loading just then.</summary>
    internal void Tap(Target target)
    {
        while (!Hand.Tap(Reach(target)))
        {
        }
    }

    /// <summary>Waits until it can be seen: something may be dropped on what takes no touch.</summary>
    internal Vector2 Spot(Target target) => Reach(target, static _ => null);

    /// <summary>Writes the names and texts of all that can be seen.</summary>
    internal void List(Target? of) => new Listing(sight, Output).Write(of == null ? null : sight.Find(of).FirstOrDefault(s => s.Hidden == null)?.Object);

    /// <summary>Lets an author see a template that no screen opens yet.</summary>
    internal void Show(string path)
    {
        if (world.Module<AssetStore>().Load<Template>(path, allowNull: true) is not { } template)
            throw new StepException($"There is no template {path}");
        Scene.Instantiate(template, AddScreen().Transform).SetLayerRecursively(LayerOfShown);
        Step();
    }

    /// <summary>
    /// Shows all sprites whose atlases lie in the folders, many on a picture: nobody has to build every house at every level to look
    /// at them all.
    /// </summary>
    internal void TakeSheets(string name, List<string> folders)
    {
        const int columns = 15;
        const int rows = 8;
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
            var screen = AddScreen();
            foreach (var (i, sprite) in page.Index())
            {
                var widget = new SceneObject(sprite.Name, screen.Transform) { Layer = LayerOfShown }.AddComponent<SpriteWidget>();
                widget.Sprite = sprite;
                widget.Size = widget.NaturalSize * Math.Min((cell.X - 4) / widget.NaturalSize.X, (cell.Y - 4) / widget.NaturalSize.Y);
                widget.Transform.LocalPosition = new Vector3((i % columns + 0.5f) * cell.X - 640, 360 - (i / columns + 0.5f) * cell.Y, 0);
            }
            Step();
            Output.WriteLine(TakePicture($"{name}-{number + 1}"));
            Scene.DestroyNow(screen);
        }
        Resize(width, height);
    }

    /// <summary>Lets an author see an effect without the blow or the skill that it belongs to.</summary>
    internal void PlayEffect(string path, Vector2 pixel)
    {
        if (!world.Module<AssetStore>().Has<Template>(path))
            throw new StepException($"There is no template {path}");
        var place = Vector3.Zero;
        if (GameEnvironment.GetMainCamera()?.ScreenRay(pixel).TryHit(new Plane(Vector3.UnitY, 0), out place) != true)
            throw new StepException("There is no field");
        FXPool.GetInstance(path, null).Transform.Position = place;
    }

    /// <summary>An empty one before all else.</summary>
    private static SceneObject AddScreen()
    {
        var root = new SceneObject("Shown") { Layer = LayerOfShown }.AddComponent<InterfaceRoot>();
        (root.Camera!.Depth, root.Camera.ClearColor) = (1000, new Color(0.45f, 0.5f, 0.55f));
        root.SceneObject.AddComponent<Panel>();
        return root.SceneObject;
    }

    /// <summary>Where a file beside the pictures goes.</summary>
    internal string NameFile(string name)
    {
        var file = Path.Combine(pictures, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }

    internal string TakePicture(string name)
    {
        var file = NameFile(Path.HasExtension(name) ? name : name + ".png");
        shutter?.Opening = Opening.Full;
        window.Capture(file);
        return file;
    }

    internal void Resize(int width, int height)
    {
        window.Resize(width, height);
        var end = world.Clock.FrameCount + FramesToResize;
        WaitUntilFree(Patience, () =>
        {
            if ((Screen.Width, Screen.Height) == (width, height))
                return null;
            Thread.Sleep(TimeToResize / FramesToResize);
            return $"The window stays {Screen.Width}x{Screen.Height}";
        });
        while (world.Clock.FrameCount < end)
            Step();
        // Only a picture that is shown gives the window's memory its new size, and the next ones were cut off without it.
        if (shutter != null)
            window.Step(FrameTime);
        // The interface fits itself to the new size in the next frame.
        Step();
    }

    /// <summary>What runs beside the frames would else be done sooner or later, and the walk go another way.</summary>
    private void WaitForWork()
    {
        if (!world.Clock.IsSteady)
            return;
        ThreadUtils.WaitAllThreads();
        WebRequest.AllSent.Wait();
    }

    private void KeepPace()
    {
        // A busy machine may hold up the threads of the line while frames go on.
        turn.Wait();
        turn = Task.Run(static () => { });
        var left = ShortestFrameOnServer - Stopwatch.GetElapsedTime(lastFrame);
        if (left > TimeSpan.Zero)
            Thread.Sleep(left);
        lastFrame = Stopwatch.GetTimestamp();
    }

    private Vector2 Reach(Target target, Func<Sighting, string?> findObstacle)
    {
        var (last, place) = (new Vector2(float.NaN), default(Vector2));
        WaitUntilFree(Patience, () =>
        {
            if (TryFind(target, findObstacle, out place) is { } obstacle)
                return obstacle;
            var moved = Vector2.Distance(last, place);
            last = place;
            return moved <= StandsStill ? null : $"{target} doesn't stand still";
        });
        return place;
    }

    /// <summary>
    /// Finds the first one without an obstacle; else tells that of the first one on the screen, or of the first one if all
    /// are hidden: rows are often copies of one that is switched off.
    /// </summary>
    private string? TryFind(Target target, Func<Sighting, string?> findObstacle, out Vector2 place)
    {
        if (target is Target.Pixel pixel)
        {
            place = new Vector2(pixel.Place.X, Screen.Height - pixel.Place.Y);
            return place.X < Screen.Width && place.Y > 0 ? null : "The point lies outside the screen";
        }
        string? first = null;
        var firstShows = false;
        foreach (var found in sight.Find(target))
        {
            place = found.Box.Middle;
            var obstacle = found.Hidden ?? findObstacle(found);
            if (obstacle == null)
                return null;
            var shows = found.Hidden == null;
            if (first == null || shows && !firstShows)
                (first, firstShows) = ($"{target} is there, but {obstacle}", shows);
        }
        place = default;
        return first ?? (target is Target.ShownText ? $"No text says {target}" : $"There is no object {target}");
    }

    private static string ToPicture(Vector2 pixel) => $"{pixel.X:F0},{Screen.Height - pixel.Y:F0}";

    private void Note(LogEntry entry)
    {
        if (entry.Kind == LogKind.Exception)
            errors.Add(entry.Text);
    }
}
