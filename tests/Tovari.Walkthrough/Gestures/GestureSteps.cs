/*
 * Defines steps of a walk as a table, where each row pairs a syntax and a help text with a
 * function that reads the step's words. That function returns an action, which does the work
 * later, when it is given the running game. Wrong names and points therefore fail while the words
 * are read, before the action exists. The gesture steps share the game's side effect checker:
 * "watch" begins a comparison, gestures and events go through it, and "nothing else" ends it.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Steps of a walk, mainly for gestures that don't wait for the game, and for events during these gestures.</summary>
internal static class GestureSteps
{
    public static readonly IReadOnlyList<StepKind> All =
    [
        new("hand TOOL [trembling]", "sets the input device for the following gestures: " + string.Join(", ", Enum.GetNames<PointingDevice>()), static words =>
        {
            var device = ReadNamedItem(words, Enum.GetValues<PointingDevice>(), static it => it.ToString());
            var trembles = words.TrySkip("trembling");
            // Both values are set each time, so a later "hand" without "trembling" turns the
            // trembling off again.
            return game => (game.Input.Device, game.Input.Trembles) = (device, trembles);
        }),
        new("luck SEED", "sets the seed of the game's random numbers", static words =>
        {
            var seed = words.ReadInteger("The seed");
            return _ => RandomUtils.RandomNonSync.SetSeed(seed);
        }),
        new("watch", "remembers everything that the player owns and sees, for a later step \"nothing else\"", static _ => static game => game.SideEffectChecker.Begin()),
        new("gesture NAME POINT [to POINT] [SECONDS]", $"makes a gesture without waiting for the game: {string.Join(", ", Gesture.All.Select(static it => it.Name))}", static words =>
        {
            var gesture = ReadNamedItem(words, Gesture.All, static it => it.Name);
            var from = ReadPoint(words);
            // Without "to", the gesture ends where it begins; "wheel" then scrolls by -2, because
            // To.Y isn't greater than From.Y.
            var (to, seconds) = (words.TrySkip("to") ? ReadPoint(words) : from, words.ReadSeconds() ?? 0.2f);
            return game => game.SideEffectChecker.Perform(gesture, game.Input.CreateGesture(FlipY(from), FlipY(to), seconds));
        }),
        new("nothing else", "fails if the gestures since the step \"watch\" have changed anything that they shouldn't", static words =>
        {
            words.Expect("else");
            return static game => game.SideEffectChecker.End();
        }),
        new("soon SECONDS STEP", "runs STEP after this number of seconds, while the following steps are running; STEP must not take any time", static words =>
        {
            // STEP takes all remaining words and is parsed here, so a mistake in it is reported
            // before the delay begins.
            var (seconds, step) = (words.ReadNumber("The number of seconds"), StepKinds.Parse(new StepWords(words.ReadRest())));
            return game => game.RunLater(seconds, () => step(game));
        }),
        new("happen NAME", $"causes an event: {string.Join(", ", Interruption.All.Select(static it => it.Name))}", static words =>
        {
            var interruption = ReadNamedItem(words, Interruption.All, static it => it.Name);
            return game =>
            {
                // Without a loaded game, the step does nothing and doesn't fail.
                if (!SideEffectChecker.IsGameLoaded)
                    return;
                // Must come before Begin, which can cause changes at once.
                game.SideEffectChecker.AllowChanges(interruption.Changes);
                interruption.Begin(game);
            };
        }),
    ];

    /// <summary>
    /// Names must match exactly, including case: "zoom-in" is found, "Zoom-in" throws.
    /// </summary>
    private static T ReadNamedItem<T>(StepWords words, IReadOnlyList<T> all, Func<T, string> nameOf)
    {
        var name = words.ReadWord("The name");
        foreach (var it in all)
        {
            if (nameOf(it) == name)
                return it;
        }
        throw new StepException($"There is no {name}, only {string.Join(", ", all.Select(nameOf))}");
    }

    private static Vector2 ReadPoint(StepWords words)
        => words.ReadTarget() is Target.Pixel pixel ? pixel.Position : throw new StepException("A point such as 640,360 is expected");

    /// <summary>Converts a point of a step, measured from the top left, to one of the game, measured from the bottom left.</summary>
    private static Vector2 FlipY(Vector2 pixel) => new(pixel.X, Screen.Height - pixel.Y);
}
