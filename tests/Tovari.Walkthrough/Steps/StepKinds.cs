using System.Globalization;
using System.Numerics;
using Tovari.Engine;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>All kinds of steps. The help lists them automatically.</summary>
internal static class StepKinds
{
    private const int MostTaps = 300;

    private static readonly (int Width, int Height)[] GallerySizes = [(1024, 768), (1280, 720), (1920, 1080)];

    public static readonly IReadOnlyList<StepKind> All =
    [
        new("wait for [no] THING [SECONDS]", "until it can be seen (or no longer), 10 seconds at most", ReadWait),
        new("wait SECONDS", "in the game's time; \"wait 3 frames\" counts pictures", ReadWait),
        new("expect [no] THING", "it must be seen (or not) right now", words =>
        {
            var findObstacle = ReadCondition(words);
            return game => game.WaitUntilFree(0, () => findObstacle(game));
        }),
        new("tap PLACE [until THING]", "with the left mouse button; twice a second until the thing can be seen", words =>
        {
            var target = words.Target();
            if (!words.Skip("until"))
                return game => game.Tap(target);
            var end = words.Thing();
            return game =>
            {
                for (var taps = 0; game.WhyHidden(end) is { } obstacle; taps++)
                {
                    if (taps == MostTaps)
                        throw new StepException(obstacle);
                    game.Hand.Tap(game.Spot(target));
                    game.Wait(0.5f);
                }
            };
        }),
        new("hold PLACE [SECONDS]", "1 second, unless told", words =>
        {
            var (target, seconds) = (words.Target(), words.Seconds() ?? 1);
            return game => game.Hand.Hold(game.Reach(target), seconds);
        }),
        new("drag PLACE to PLACE [SECONDS]", "half a second, unless told; it rests before it lets go", words =>
        {
            var from = words.Target();
            words.Expect("to");
            var (to, seconds) = (words.Target(), words.Seconds() ?? 0.5f);
            return game => game.Hand.Drag(game.Reach(from), game.Spot(to), seconds);
        }),
        new("pinch FACTOR [at PLACE]", "with two fingers: 2 zooms in to twice the size, 0.5 out to half", words =>
        {
            var factor = words.Number("The factor");
            if (factor is < 0.05f or > 20)
                throw new StepException("The factor must lie between 0.05 and 20");
            var findPlace = ReadPlace(words);
            return game => game.Hand.Pinch(findPlace(game), factor);
        }),
        new("scroll NOTCHES [at PLACE]", "with the wheel; positive notches turn away from the player", words =>
        {
            var (notches, findPlace) = (words.Number("The number of notches"), ReadPlace(words));
            return game => game.Hand.Scroll(findPlace(game), notches);
        }),
        new("type \"TEXT\"", "into the field that was tapped before", words =>
        {
            var text = words.Text();
            return game => game.Hand.Type(text);
        }),
        new("press KEY", "such as Enter, Escape, F5 or Control+A", words =>
        {
            var keys = words.Next("The key").Split('+').Select(ReadKey).ToList();
            return game => game.Hand.Strike(keys);
        }),
        new("show TEMPLATE", "puts a template on the screen before all else, such as UI/Prefabs/Shop", words =>
        {
            var path = words.Next("The template").Trim('"', '\'');
            return game => game.Show(path);
        }),
        new("effect TEMPLATE PLACE", "plays an effect on the field, such as Effects/Skill/METEOR", words =>
        {
            var (path, target) = (words.Next("The template").Trim('"', '\''), words.Target());
            return game => game.PlayEffect(path, game.Spot(target));
        }),
        new("picture FILE", "a PNG file in the folder for pictures", words =>
        {
            var file = words.Next("The file").Trim('"', '\'');
            return game => game.Output.WriteLine(game.TakePicture(file));
        }),
        new("gallery NAME", "pictures of what shows now in small, usual and large windows", words =>
        {
            var name = words.Next("The name").Trim('"', '\'');
            return game =>
            {
                var (width, height) = (Screen.Width, Screen.Height);
                foreach (var (w, h) in GallerySizes)
                {
                    game.Resize(w, h);
                    game.Wait(0.6f);
                    game.Output.WriteLine(game.TakePicture($"{name}-{w}x{h}.png"));
                }
                game.Resize(width, height);
            };
        }),
        new("sheets NAME FOLDER...", "pictures of all sprites in those folders of the content, such as every building at every level", words =>
        {
            var (name, folders) = (words.Next("The name").Trim('"', '\''), new List<string> { words.Next("The folder") });
            while (!words.IsAtEnd)
                folders.Add(words.Next("The folder"));
            return game => game.TakeSheets(name, folders);
        }),
        new("list [THING]", "prints names, texts and places of all that can be seen (in it)", words =>
        {
            var of = words.IsAtEnd ? null : words.Thing();
            return game => game.List(of);
        }),
        new("window WIDTHxHEIGHT", "changes the window's size; it begins with 1280x720", words =>
        {
            var size = words.Next("The size").Split('x');
            if (size.Length != 2 || !int.TryParse(size[0], CultureInfo.InvariantCulture, out var width)
                || !int.TryParse(size[1], CultureInfo.InvariantCulture, out var height)
                || width is < 100 or > 8000 || height is < 100 or > 8000)
                throw new StepException("The size is written as 1000x700");
            return game => game.Resize(width, height);
        }),
        new(Step.Newcomer, "anywhere in the file: the player begins with the tutorial, which is over otherwise", static _ => static _ => { }),
        new(Step.Restart, "closes the game as a player does, and opens it again with what it saved", static _ => static _ => { }),
        new(Gift.Usage, "as a quest would: 300 Milk, 2 EvolutionMaterial 80000101, 3 Stars 101 in a stage, 1 Card 4001601 or 1 Member 4001601 of the team, 1 Statue 2, 3000 Experience for the team, 4 Castle for its level, 2 Works for every second building being improved, or 1 Town 82 from the free battles, which shows after a restart", Gift.ReadStep),
        new(RandomPlayer.Usage, "plays at random and ends with the first fault and the steps before it; more below", static words =>
        {
            words.Whole("The seed");
            words.Whole("The number of actions");
            return static _ => { };
        }),
        new("speed FACTOR", "lets the game's clock run faster, up to 6 times, or slower", words =>
        {
            var speed = words.Number("The factor");
            if (speed is < 0.1f or > 6)
                throw new StepException("The factor must lie between 0.1 and 6");
            return game => game.Speed = speed;
        }),
        new($"{Step.Server} PLAYERS", "the whole walk plays on a server of its own, where so many others live", static words =>
        {
            words.Number("The number of players");
            return static _ => { };
        }),
        new($"{Step.BadLine} PERCENT MILLISECONDS [SECONDS]", "how bad the line to the server is during the whole walk: how much gets lost, how long the rest takes, each way, and for how many seconds of each minute it is dead", static words =>
        {
            ReadFaults(words);
            return static game => _ = game.Server;
        }),
        new($"{Step.Player} NUMBER", "what follows is done by another player, in a game and a window of his own beside those of player 1; \"later\" and \"cut\" concern all", static words =>
        {
            if (words.Whole("The player's number") is < 1 or > Step.MostPlayers)
                throw new StepException($"There are players 1 to {Step.MostPlayers}");
            return static _ => { };
        }),
        new("cut SECONDS", "kills the line to the server for so long, which both ends live through in a moment", words =>
        {
            var span = TimeSpan.FromSeconds(words.Number("The number of seconds"));
            return game => Cut(game, span);
        }),
        new("sleep MINUTES", "the machine sleeps and wakes up, whatever the player was doing; a line to the server outlives half a minute of it, but not a whole one", words =>
        {
            var span = TimeSpan.FromMinutes(words.Number("The number of minutes"));
            return game => game.Sleep(span);
        }),
        new($"{Step.ServerRestart} [killed]", "closes the server below the running game, or kills it, and opens it again with what it saved", words =>
        {
            var isKilled = words.Skip("killed");
            return game =>
            {
                game.Server.Restart(isKilled);
                // Otherwise the game would wait in real time for answers of the old server.
                Cut(game, TimeSpan.FromMinutes(1));
            };
        }),
        new("compare [SECONDS]", "waits until the server's record of the player is the game's, byte by byte", static words =>
        {
            var limit = words.Seconds();
            return game => game.WaitUntilFree(limit ?? game.Patience, game.Server.FindDifference);
        }),
        new(Step.Memory + " MEGABYTES", "the whole program must not take more, or must give it back in a moment", words =>
        {
            var most = words.Number("The number of megabytes");
            // Waits, because pictures that are still being loaded take more memory for a while.
            return game => game.WaitUntilFree(game.Patience, () => Environment.WorkingSet >> 20 is var taken && taken <= most
                ? null
                : $"The game takes {taken} MB, {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} of them for objects");
        }),
        new("later HOURS", "moves the time of day on: buildings finish and storages fill; on a server \"restart\" must follow, as only a login tells the game what happened meanwhile", words =>
        {
            var span = TimeSpan.FromHours(words.Number("The number of hours"));
            return game =>
            {
                game.Clock.Move(span);
                game.SideEffects.Expect(Change.Owned | Change.Window);
            };
        }),
        .. GestureSteps.All,
    ];

    /// <summary>Reads a whole line.</summary>
    public static Action<WalkGame> Read(StepWords words)
    {
        var name = words.Next("The step");
        var kind = All.FirstOrDefault(k => k.Name == name)
            ?? throw new StepException($"There is no step \"{name}\", only {string.Join(", ", All.Select(k => k.Name).Distinct())}");
        var action = kind.Read(words);
        return words.IsAtEnd ? action : throw new StepException($"\"{words.Next("")}\" is one word too many. Usage: {kind.Usage}");
    }

    private static void Cut(WalkGame game, TimeSpan span)
    {
        game.Server.Cut(span);
        game.WaitUntilFree(game.Patience, () => game.Server.IsCut ? null : "The line is still alive");
    }

    /// <summary>Parses the words after <see cref="Step.BadLine"/>, which describe a bad connection.</summary>
    public static LineFaults ReadFaults(StepWords words)
        => words.Whole("The share that gets lost") is var loss and >= 0 and < 50
            ? new LineFaults(loss, words.Whole("The time on the way")) { Cut = TimeSpan.FromSeconds(words.Seconds() ?? 0) }
            : throw new StepException("Of a line that loses half, nothing is left");

    private static Action<WalkGame> ReadWait(StepWords words)
    {
        if (words.Skip("for"))
        {
            var findObstacle = ReadCondition(words);
            var limit = words.Seconds();
            return game => game.WaitUntilFree(limit ?? game.Patience, () => findObstacle(game));
        }
        var amount = words.Number("The time");
        if (!words.Skip("frames"))
            return game => game.Wait(amount);
        return game =>
        {
            for (var i = 0; i < amount; i++)
                game.Step();
        };
    }

    /// <summary>Parses "[no] THING". The result returns why the condition isn't met, or null if it is.</summary>
    private static Func<WalkGame, string?> ReadCondition(StepWords words)
    {
        var isGone = words.Skip("no");
        var thing = words.Thing();
        return isGone ? game => game.WhyVisible(thing) : game => game.WhyHidden(thing);
    }

    /// <summary>Parses "[at PLACE]". Without a place, the result returns the middle of the screen.</summary>
    private static Func<WalkGame, Vector2> ReadPlace(StepWords words)
    {
        if (!words.Skip("at"))
            return static _ => new Vector2(Screen.Width, Screen.Height) / 2;
        var target = words.Target();
        return game => game.Spot(target);
    }

    private static Key ReadKey(string name)
        => !char.IsDigit(name.FirstOrDefault()) && Enum.TryParse<Key>(name, ignoreCase: true, out var key)
            ? key
            : throw new StepException($"There is no key \"{name}\", only {string.Join(", ", Enum.GetNames<Key>())}");
}
