using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Knows what the player has done since he last looked, and so what may have changed. Whoever tries a gesture sees whether the meant thing
/// happens; this one sees whether anything else does.
/// </summary>
internal sealed class Witness(WalkGame game)
{
    /// <summary>Seconds. Nobody reads what has just come up so soon.</summary>
    private const double Glance = 0.3;

    /// <summary>Seconds without a change, after which nothing more comes of a gesture.</summary>
    private const float Rest = 0.4f;

    /// <summary>Seconds, for whatever plays over the screen.</summary>
    private const float LongestEffect = 8;

    private readonly List<Meaning> meant = [];
    private readonly List<string> done = [];
    private Situation? before;
    private IReadOnlyList<string> windows = [];
    private Vector2 lastPlace;
    private double lastStart;

    public static bool IsAtPlay => GameEnvironment.GetGameLogicComponent() is { IsFinishedBuildMainUI: true };

    /// <summary>From here on all that changes counts.</summary>
    public void Begin()
    {
        meant.Clear();
        done.Clear();
        before = new Situation();
        // What has begun already goes on, also a story that turns its pages itself.
        if (Loader.IsLoading || !IsAtPlay || GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.AutomaticSign is { ActiveInHierarchy: true })
            Expect(Change.Anything);
        var looks = Situation.Looks;
        game.Step();
        if (Situation.Looks != looks)
            Expect(Change.View);
        Notice();
    }

    public void Expect(Change changes) => meant.Add(new Meaning(changes, new Touched(Ground.Button)));

    /// <summary>Does it, and remembers what it means where it begins.</summary>
    public void Do(Gesture gesture, Motion motion)
    {
        var isUnread = IsUnread(motion.From);
        // Who stays on a button presses it.
        var press = IsOnOneButton(motion) ? Change.Anything : Change.None;
        var meanings = gesture.FindMeanings(motion).Select(it => it with { Means = it.Means | press }).ToList();
        // What the last gestures have brought is there. This one can't mean it before it is read, and a button would excuse it.
        if (before != null && (isUnread || done.Count > 0 && meanings.Exists(static it => it.Means == Change.Anything)))
            Judge(before);
        Notice();
        lastPlace = motion.From;
        foreach (var meaning in meanings)
        {
            meant.Add(isUnread ? meaning with { Means = meaning.Means & ~Change.Owned } : meaning);
            done.Add($"{gesture.Name} on {meaning.Touched}");
        }
        gesture.Do(motion);
    }

    /// <summary>Once all has come to rest.</summary>
    public void End()
    {
        var last = Situation.Looks;
        for (var (still, left) = (0f, LongestEffect); left > 0 && still < Rest; left -= 0.1f)
        {
            game.Wait(0.1f);
            var now = Situation.Looks;
            still = game.HasPlans || BattlePause.IsOn || Loader.IsLoading || now != last ? 0 : still + 0.1f;
            last = now;
        }
        Judge(before ?? throw new StepException("Nobody has looked what there was before"));
        before = null;
    }

    /// <summary>Also where the way ends just beside it: one that is pressed is a little larger.</summary>
    private static bool IsOnOneButton(Motion motion) => World.Current.Module<InterfaceTouches>() is var touches && touches.Find(motion.From) is { } it
        && touches.Find(Vector2.Lerp(motion.From, motion.To, 0.9f)) == it && Touched.At(motion.From).Ground == Ground.Button;

    private void Judge(Situation then)
    {
        before = new Situation();
        // The time to prepare runs out, battles end, and a line that was dead brings a new session. But only a replay leads home by itself.
        if (then.Phase is { } phase && (phase.IsOver || (before.Phase is { } now ? now != phase : phase.Mode == GameMode.REPLAY)) || then.Session != before.Session)
            Expect(Change.Anything);
        // News open by themselves.
        if (GUIView.CreatedViews.Any(static it => it.IsAutoPerformOnBuildMainUI))
            Expect(Change.Window);
        // A stone that is cleared away may have a gem below it.
        if (before.Works < then.Works)
            Expect(Change.Owned);
        foreach (var difference in then.FindDifferences(before))
        {
            if (meant.Count(it => it.Explains(difference)) >= difference.Times)
                continue;
            var what = $"{difference.Change} {difference.Which}".TrimEnd();
            throw new StepException($"Nobody means that {what} changes\n  {difference.Text}\n  by {string.Join(", ", done)}");
        }
        for (var i = 0; i < meant.Count; i++)
            meant[i] = meant[i] with { Means = meant[i].Means & ~Change.Owned };
    }

    /// <summary>Quick hands know where things will be, but nobody goes on at the same place so soon.</summary>
    private bool IsUnread(Vector2 place) => IsAtPlay && Time.SeenNow - lastStart < Glance && TouchMeaning.IsOnePlace(lastPlace, place)
        && Situation.FindWindows().Except(windows).Any();

    private void Notice() => (windows, lastStart) = ([.. Situation.FindWindows()], Time.SeenNow);
}
