using System.Numerics;
using System.Text.RegularExpressions;
using Tovari.Engine;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>Notices what no sound game shows, whoever plays it and whatever he does.</summary>
internal sealed partial class FaultFinder
{
    /// <summary>Whoever comes nowhere else for so many actions can't.</summary>
    private const int MostOnOneScreen = 250;

    /// <summary>A town may grow, but nobody builds it anew in one session.</summary>
    private const int MostGrowth = 2;

    /// <summary>In pixels: lines may touch.</summary>
    private const float LeastCollision = 6;

    private readonly Dictionary<string, int> visits = [];
    private string[] screens = [];
    private int actionsHere;
    private byte[]? left;
    private int? objectsAtFirst;

    /// <summary>Each screen with the number of times that it was opened.</summary>
    public IReadOnlyDictionary<string, int> Visits => visits;

    /// <summary>Null while nobody plays in a town of his own, or somebody still learns to.</summary>
    public static Player? PlayerAtHome
        => GameEnvironment.GetGameLogicComponent() is { IsInitialized: true, IsBuildMode: true } && Player.Instance is { TutorialData.IsNotOver: false } player
            ? player
            : null;

    /// <param name="touchable">How many things take touches.</param>
    /// <param name="wait">Lets what is just being built finish.</param>
    public void Look(int touchable, Action wait)
    {
        var sight = new Sight(World.Current);
        if (sight.FindTexts().FirstOrDefault(static text => Slip().IsMatch(text)) is { } slip)
            throw new StepException($"A text says \"{slip}\"");
        if (FindCollision(World.Current.RootTransforms, sight) is var (one, other))
            throw new StepException($"\"{one}\" and \"{other}\" lie over each other");
        if (Player.Instance?.Resources.GetBaseResources().FirstOrDefault(static it => it.Amount < 0 || it.Amount > it.MaxAmount) is { } odd)
            throw new StepException($"The wallet holds {odd.Amount} {odd.Type} of {odd.MaxAmount} at most");

        string[] now = [.. GUIView.CreatedViews.Select(static view => view.GetType().Name).Order(StringComparer.Ordinal)];
        if (now.SequenceEqual(screens))
        {
            if (++actionsHere == MostOnOneScreen)
                throw new StepException($"There is no way out of {string.Join(", ", now)}, where {touchable} things take touches");
            return;
        }
        if (now.Where(static name => name != nameof(NotificationLabelUIView)).GroupBy(static name => name).FirstOrDefault(static it => it.Count() > 1) is { } twice)
            throw new StepException($"{twice.Key} is open twice");
        foreach (var name in now.Except(screens))
            visits[name] = visits.GetValueOrDefault(name) + 1;
        (screens, actionsHere) = (now, 0);
        if (now is [nameof(BuildMainUIView)] && PlayerAtHome != null)
            LookAtHome(sight, wait);
    }

    /// <summary>Before the game closes, which gives up battles.</summary>
    public void Leave()
    {
        // The game closes this popup first, too: only then its switches count.
        GUIView.CloseByType(typeof(UserSettingsUIView), destroyImmediate: true);
        left = PlayerAtHome is { } player && !GameEnvironment.GetGameLogicComponent()!.UseNetwork() ? SerializeUtils.GetByteArray(player) : null;
    }

    /// <summary>After the game has opened again, and before anybody plays on.</summary>
    public void Return()
    {
        objectsAtFirst = null;
        if (left == null)
            return;
        var saved = FileUtils.LoadLatestFile(GameLogicComponent.userFilenames) ?? throw new StepException("The game has kept no record of the player");
        if (RecordComparison.FindDifference(left, saved) is { } difference)
            throw new StepException("The record isn't kept as it was: it differs in " + difference);
    }

    private void LookAtHome(Sight sight, Action wait)
    {
        // A strip of banners is empty for a frame while it gets new ones.
        if (FindUnseen(sight) != null)
            wait();
        if (FindUnseen(sight) is { } unseen)
            throw new StepException($"{unseen.Name} takes the town's touches, but nothing of it shows");
        var objects = CountObjects(World.Current.RootTransforms);
        objectsAtFirst ??= objects;
        if (objects > MostGrowth * objectsAtFirst)
            throw new StepException($"What is left of other screens piles up at home: there are {objects} objects, not {objectsAtFirst}");
    }

    private static SceneObject? FindUnseen(Sight sight)
    {
        const int points = 8;
        for (var i = 0; i < points * points; i++)
        {
            var point = new Vector2(Screen.Width * (i % points + 0.5f), Screen.Height * (i / points + 0.5f)) / points;
            if (World.Current.Module<InterfaceTouches>().Find(point) is { } it && sight.Look(it).Hidden != null)
                return it;
        }
        return null;
    }

    /// <summary>Two texts of one part, such as a caption and its value.</summary>
    private static (string, string)? FindCollision(IReadOnlyList<Transform> all, Sight sight)
    {
        var texts = new List<(Label Label, PixelBox Letters)>();
        foreach (var it in all.Where(static it => it.SceneObject.ActiveSelf))
        {
            if (FindCollision(it.Children, sight) is { } below)
                return below;
            if (it.SceneObject.GetComponent<Label>() is not { Text.Length: > 0 } label || sight.Look(it.SceneObject) is not { Hidden: null } seen)
                continue;
            var size = seen.Box.Size * Vector2.Min(label.NaturalSize / label.Size, Vector2.One);
            var corner = seen.Box.Min + (seen.Box.Size - size) * (label.Alignment ?? label.Pivot).ToFraction();
            var letters = new PixelBox(corner, corner + size);
            foreach (var (other, place) in texts)
            {
                if (letters.Cut(place).Size is { X: > LeastCollision, Y: > LeastCollision })
                    return (Sight.TextOf(other), Sight.TextOf(label));
            }
            texts.Add((label, letters));
        }
        return null;
    }

    private static int CountObjects(IReadOnlyList<Transform> all) => all.Sum(static it => 1 + CountObjects(it.Children));

    /// <summary>What only the code's own words, or a place that nobody filled, look like.</summary>
    [GeneratedRegex(@"Exception|Object reference|Parameter '|\{\d+\}|\bNaN\b")]
    private static partial Regex Slip();
}
