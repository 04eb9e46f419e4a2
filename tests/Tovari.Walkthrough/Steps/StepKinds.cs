/*
 * Turns a line of a walk into an action in two phases. Parse finds the kind by the first word and
 * lets its parser read the remaining words at once, so that a wrong line is reported before its
 * action runs. The parser returns a closure that does the work later, when it is called with a
 * WalkGame. Anything that depends on the state of the game, such as positions or the window's
 * size, therefore belongs in the closure. Conditions are functions that return the obstacle as
 * text, or null once they are met, and WalkGame.WaitForCondition takes them in this form.
 */
using System.Globalization;
using System.Numerics;
using Tovari.Engine;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>All kinds of steps. The help lists them automatically.</summary>
internal static class StepKinds
{
    /// <summary>Number of taps after which the step "tap TARGET until OBJECT" fails.</summary>
    private const int MaxTaps = 300;

    /// <summary>Sizes of the window for the screenshots of the step "gallery", in pixels.</summary>
    private static readonly (int Width, int Height)[] GallerySizes = [(1024, 768), (1280, 720), (1920, 1080)];

    /// <summary>
    /// The order matters where names repeat, because Parse takes the first kind with a name. Both
    /// "wait" entries have the name "wait", so they must share ParseWait, and the second one exists
    /// only for the help. Steps with an empty action, such as "restart" and "roam", only have their
    /// syntax checked here; Step recognizes them by their text.
    /// </summary>
    public static readonly IReadOnlyList<StepKind> All =
    [
        new("wait for [no] OBJECT [SECONDS]", "waits until the object is visible (with \"no\": not visible), for at most 10 seconds, or as specified", ParseWait),
        new("wait SECONDS", "waits in the game's time; \"wait 3 frames\" waits for that many frames", ParseWait),
        new("expect [no] OBJECT", "fails unless the object is visible now (with \"no\": not visible)", words =>
        {
            // Reads the words now, but looks for the object only when the action calls the
            // function.
            var findObstacle = ParseCondition(words);
            // A limit of 0 seconds makes this a check of the present state instead of a wait.
            return game => game.WaitForCondition(0, () => findObstacle(game));
        }),
        new("tap TARGET [until OBJECT]", "clicks the target; with \"until\", twice a second until the object is visible", words =>
        {
            var target = words.ReadTarget();
            // Without "until", the step taps once and doesn't check the effect.
            if (!words.TrySkip("until"))
                return game => game.Tap(target);
            var end = words.ReadObject();
            return game =>
            {
                // The condition is checked before each tap, so nothing is tapped if the object is
                // already visible.
                for (var taps = 0; game.FindReasonHidden(end) is { } obstacle; taps++)
                {
                    // Reached only after the check that follows the 300th tap, so the message has
                    // the latest reason. With half a second after each tap, that is at least 150
                    // seconds of waiting.
                    if (taps == MaxTaps)
                        throw new StepException(obstacle);
                    // Finds the target again for each tap, because it may have moved since the
                    // last one.
                    game.Input.Tap(game.WaitUntilVisible(target));
                    game.Wait(0.5f);
                }
            };
        }),
        new("hold TARGET [SECONDS]", "presses the target for 1 second, or as specified", words =>
        {
            // The parts of a tuple are evaluated from left to right, so the target is read before
            // the optional seconds. Swapping them would break the parser.
            var (target, seconds) = (words.ReadTarget(), words.ReadSeconds() ?? 1);
            return game => game.Input.Hold(game.WaitUntilTappable(target), seconds);
        }),
        new("drag TARGET to TARGET [SECONDS]", "drags the first target to the second one within half a second, or as specified, and pauses before the release", words =>
        {
            var from = words.ReadTarget();
            words.Expect("to");
            var (to, seconds) = (words.ReadTarget(), words.ReadSeconds() ?? 0.5f);
            // The start must be tappable, but the destination only has to be visible.
            return game => game.Input.Drag(game.WaitUntilTappable(from), game.WaitUntilVisible(to), seconds);
        }),
        new("pinch FACTOR [at TARGET]", "zooms with two fingers: 2 doubles the size, 0.5 halves it", words =>
        {
            var factor = words.ReadNumber("The factor");
            // Both limits are allowed, and they mirror each other: 0.05 is one twentieth, 20 is
            // twenty times the size.
            if (factor is < 0.05f or > 20)
                throw new StepException("The zoom factor must be between 0.05 and 20");
            var findPlace = ParsePosition(words);
            return game => game.Input.Pinch(findPlace(game), factor);
        }),
        new("scroll NOTCHES [at TARGET]", "turns the mouse wheel; positive numbers turn it away from the player", words =>
        {
            // The number has to be read first, because ParsePosition expects "at" as the next
            // word.
            var (notches, findPlace) = (words.ReadNumber("The number of notches"), ParsePosition(words));
            return game => game.Input.Scroll(findPlace(game), notches);
        }),
        new("type \"TEXT\"", "enters the text into the field that was tapped before", words =>
        {
            var text = words.ReadText();
            return game => game.Input.Type(text);
        }),
        new("press KEY", "presses a key or several together, such as Enter, Escape, F5 or Control+A", words =>
        {
            // "Control+A" becomes the two keys Control and A. ToList makes ParseKey run now;
            // without it, an unknown key would only be noticed when the step runs.
            var keys = words.ReadWord("The key").Split('+').Select(ParseKey).ToList();
            return game => game.Input.PressKeys(keys);
        }),
        new("show TEMPLATE", "shows a template, such as UI/Prefabs/Statics/MainScene/Panels/ShopMenu, in front of everything else", words =>
        {
            var path = words.ReadWord("The template").Trim('"', '\'');
            return game => game.ShowTemplate(path);
        }),
        new("effect TEMPLATE TARGET", "plays an effect, such as Effects/Skill/METEOR, at the target on the field", words =>
        {
            var (path, target) = (words.ReadWord("The template").Trim('"', '\''), words.ReadTarget());
            return game => game.PlayEffect(path, game.WaitUntilVisible(target));
        }),
        new("picture FILE", "saves a screenshot as a PNG file in the folder for pictures", words =>
        {
            var file = words.ReadWord("The file").Trim('"', '\'');
            return game => game.Output.WriteLine(game.TakePicture(file));
        }),
        new("gallery NAME", "saves screenshots in a small, a usual and a large window", words =>
        {
            var name = words.ReadWord("The name").Trim('"', '\'');
            return game =>
            {
                // Remembers the size at the time of the step, which an earlier "window" step may
                // have changed, to restore it after the last picture.
                var (width, height) = (Screen.Width, Screen.Height);
                foreach (var (w, h) in GallerySizes)
                {
                    game.Resize(w, h);
                    game.Wait(0.6f);
                    // The size is part of the name, so "gallery shop" writes shop-1024x768.png,
                    // shop-1280x720.png and shop-1920x1080.png.
                    game.Output.WriteLine(game.TakePicture($"{name}-{w}x{h}.png"));
                }
                game.Resize(width, height);
            };
        }),
        new("sheets NAME FOLDER...", "saves pictures of all sprites in these folders of the content, such as every building at every level", words =>
        {
            // The first folder is read outside the loop because at least one is required.
            var (name, folders) = (words.ReadWord("The name").Trim('"', '\''), new List<string> { words.ReadWord("The folder") });
            while (!words.IsAtEnd)
                folders.Add(words.ReadWord("The folder"));
            return game => game.TakeSpritePictures(name, folders);
        }),
        new("list [OBJECT]", "prints the names, texts and positions of all visible objects, or only of those in OBJECT", words =>
        {
            // Null stands for all visible objects.
            var root = words.IsAtEnd ? null : words.ReadObject();
            return game => game.WriteVisibleObjects(root);
        }),
        new("window WIDTHxHEIGHT", "resizes the window, which has 1280x720 pixels at first", words =>
        {
            // "1000x700" gives two parts. A missing or second "x" gives another count and is
            // rejected before the parts are read as numbers.
            var size = words.ReadWord("The size").Split('x');
            if (size.Length != 2 || !int.TryParse(size[0], CultureInfo.InvariantCulture, out var width)
                || !int.TryParse(size[1], CultureInfo.InvariantCulture, out var height)
                || width is < 100 or > 8000 || height is < 100 or > 8000)
                throw new StepException("The size must have the form 1000x700, with 100 to 8000 pixels on each side");
            return game => game.Resize(width, height);
        }),
        new(Step.NewcomerWord, "anywhere in the file: the game begins with the tutorial, which is skipped otherwise", static _ => static _ => { }),
        new(Step.RestartWord, "closes the game as a player does, and opens it again with its saved data", static _ => static _ => { }),
        new(Gift.Usage, "gives the player something, as a quest would: see GIFTS below", Gift.ParseStep),
        new(RandomPlayer.Usage, "plays at random until the first fault: see RANDOM PLAYERS below", static words =>
        {
            // The values are dropped. Reading them checks the syntax and consumes the words, which
            // Parse would otherwise report as too many.
            words.ReadInteger("The seed");
            words.ReadInteger("The number of actions");
            words.TrySkip(RandomPlayer.PicturesWord);
            return static _ => { };
        }),
        new("speed FACTOR", "sets the speed of the game, 0.1 to 6", words =>
        {
            var speed = words.ReadNumber("The factor");
            if (speed is < 0.1f or > 6)
                throw new StepException("The speed must be between 0.1 and 6");
            return game => game.Speed = speed;
        }),
        new($"{Step.ServerWord} PLAYERS", "anywhere in the file: the game uses a new server with this number of simulated players", static words =>
        {
            words.ReadNumber("The number of players");
            return static _ => { };
        }),
        new($"{Step.BadConnectionWord} PERCENT MILLISECONDS [SECONDS]", "anywhere in the file: simulates a connection that loses PERCENT of the packets, delays the others by MILLISECONDS in each direction, and is interrupted for SECONDS in each minute", static words =>
        {
            // Called only to check the words; the result is dropped.
            ParseConnectionFaults(words);
            // Reads the property and discards its value, so its getter is all that runs here.
            return static game => _ = game.Server;
        }),
        new($"{Step.PlayerWord} NUMBER", "runs the following steps in the game of this player, who has his own window; \"later\" and \"cut\" affect all players", static words =>
        {
            // The number is only checked here, from 1 to 4; the player of a step is kept in
            // Step.PlayerNumber.
            if (words.ReadInteger("The player's number") is < 1 or > Step.MaxPlayers)
                throw new StepException($"The player's number must be between 1 and {Step.MaxPlayers}");
            return static _ => { };
        }),
        new("cut SECONDS", "cuts the connection to the server for this many simulated seconds, which pass faster than real ones", words =>
        {
            var span = TimeSpan.FromSeconds(words.ReadNumber("The number of seconds"));
            return game => Disconnect(game, span);
        }),
        new("sleep MINUTES", "simulates a sleep of the machine; the connection to the server survives a sleep of half a minute, but not one of a whole minute", words =>
        {
            var span = TimeSpan.FromMinutes(words.ReadNumber("The number of minutes"));
            return game => game.Sleep(span);
        }),
        new($"{Step.ServerRestartWord} [killed]", "restarts the server with its saved data while the game runs; \"killed\" prevents it from saving first", words =>
        {
            // Without the word "killed" this is false, and the server may save before it stops.
            var isKilled = words.TrySkip("killed");
            return game =>
            {
                game.Server.Restart(isKilled);
                // The game waits for answers of the previous server until a timeout, which comes sooner while the connection is cut.
                Disconnect(game, TimeSpan.FromMinutes(1));
            };
        }),
        new("compare [SECONDS]", "waits until the player's records on the server and in the game are equal", static words =>
        {
            // Null if no number follows; the default timeout then applies.
            var limit = words.ReadSeconds();
            return game => game.WaitForCondition(limit ?? game.DefaultTimeout, game.Server.FindRecordDifference);
        }),
        new(Step.MemoryWord + " MEGABYTES", "fails if the whole program keeps using more memory than this", words =>
        {
            // Compared with the working set in units of 2^20 bytes. The shift drops the remainder,
            // so 500.9 still passes a limit of 500.
            var maxMegabytes = words.ReadNumber("The number of megabytes");
            // Waits, because pictures that are still being loaded take more memory for a while.
            return game => game.WaitForCondition(game.DefaultTimeout, () => Environment.WorkingSet >> 20 is var taken && taken <= maxMegabytes
                ? null
                : $"The game uses {taken} MB of memory, but only {maxMegabytes} MB are allowed. Managed objects take {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} MB.");
        }),
        new("later HOURS", "advances the clock, so that buildings finish and stores fill; in a walk with a server, add \"restart\" afterwards, because the game only gets the results when it logs in", words =>
        {
            var span = TimeSpan.FromHours(words.ReadNumber("The number of hours"));
            return game =>
            {
                game.Clock.Advance(span);
                // Possessions and the window may change as a consequence of the skipped time, so
                // the checker is told to accept that.
                game.SideEffectChecker.AllowChanges(Change.Possessions | Change.Window);
            };
        }),
        .. GestureSteps.All,
    ];

    /// <summary>Parses a whole line.</summary>
    public static Action<WalkGame> Parse(StepWords words)
    {
        // The argument names the expected word for error messages.
        var name = words.ReadWord("The step");
        // Distinct keeps "wait" from being listed twice in the message.
        var kind = All.FirstOrDefault(k => k.Name == name)
            ?? throw new StepException($"There is no step \"{name}\", only {string.Join(", ", All.Select(k => k.Name).Distinct())}");
        var action = kind.Parse(words);
        // Checked after the kind's parser has taken its words. For "speed 2 3", the 3 is left
        // over, and ReadWord fetches it for the message.
        return words.IsAtEnd ? action : throw new StepException($"\"{words.ReadWord("")}\" is one word too many. Usage: {kind.Usage}");
    }

    /// <summary>
    /// Shared by "cut" and the restart of the server. Returns only when the server reports the cut,
    /// so that the next step doesn't start while the connection still works.
    /// </summary>
    private static void Disconnect(WalkGame game, TimeSpan span)
    {
        game.Server.Disconnect(span);
        game.WaitForCondition(game.DefaultTimeout, () => game.Server.IsDisconnected ? null : "The connection to the server isn't cut yet");
    }

    /// <summary>Parses the words after <see cref="Step.BadConnectionWord"/>, which describe a bad connection.</summary>
    public static ConnectionFaults ParseConnectionFaults(StepWords words)
        => words.ReadInteger("The loss in percent") is var loss and >= 0 and < 50
            ? new ConnectionFaults(loss, words.ReadInteger("The delay in milliseconds")) { InterruptionPerMinute = TimeSpan.FromSeconds(words.ReadSeconds() ?? 0) }
            : throw new StepException("The loss must be from 0 to 49 percent");

    /// <summary>
    /// Handles both forms of "wait". The word "for" selects the condition; otherwise a number must
    /// follow.
    /// </summary>
    private static Action<WalkGame> ParseWait(StepWords words)
    {
        if (words.TrySkip("for"))
        {
            var findObstacle = ParseCondition(words);
            // Read after the condition, since the seconds stand at the end of the line.
            var limit = words.ReadSeconds();
            return game => game.WaitForCondition(limit ?? game.DefaultTimeout, () => findObstacle(game));
        }
        var amount = words.ReadNumber("The time");
        // "wait 3" waits 3 seconds of the game's time, while "wait 3 frames" runs exactly 3
        // frames.
        if (!words.TrySkip("frames"))
            return game => game.Wait(amount);
        return game =>
        {
            // The amount may be a fraction, which is rounded up: 2.5 runs the frames for i = 0, 1
            // and 2. Zero runs none.
            for (var i = 0; i < amount; i++)
                game.RunFrame();
        };
    }

    /// <summary>Parses "[no] OBJECT". The result returns why the condition isn't met, or null if it is.</summary>
    private static Func<WalkGame, string?> ParseCondition(StepWords words)
    {
        // Has to be tried before the object is read, or "no" would be taken for its name.
        var mustBeHidden = words.TrySkip("no");
        var target = words.ReadObject();
        // Each function asks the game again when it is called, so a repeated check sees the
        // current state. With "no", the description of the visible object is the obstacle.
        return mustBeHidden ? game => game.DescribeIfVisible(target) : game => game.FindReasonHidden(target);
    }

    /// <summary>Parses "[at TARGET]". Without a target, the result returns the middle of the screen.</summary>
    private static Func<WalkGame, Vector2> ParsePosition(StepWords words)
    {
        // The size is read when the step runs, so an earlier "window" step counts. At 1280x720,
        // the result is 640,360.
        if (!words.TrySkip("at"))
            return static _ => new Vector2(Screen.Width, Screen.Height) / 2;
        var target = words.ReadTarget();
        return game => game.WaitUntilVisible(target);
    }

    /// <summary>
    /// Ignores case, so "escape" and "Escape" are the same key, and "F5" passes because it starts
    /// with a letter. An empty name, as in "Control+", is neither a digit nor a key and ends in the
    /// exception.
    /// </summary>
    private static Key ParseKey(string name)
        // Enum.TryParse would also accept a number.
        => !char.IsDigit(name.FirstOrDefault()) && Enum.TryParse<Key>(name, ignoreCase: true, out var key)
            ? key
            : throw new StepException($"There is no key \"{name}\", only {string.Join(", ", Enum.GetNames<Key>())}");
}
