using System.Numerics;
using System.Text.RegularExpressions;
using Tovari.Engine;
using Tovari.Server;

namespace Tovari.Walkthrough;

/// <summary>Detects states that are faults regardless of the player's actions, such as overlapping texts or a screen that can't be left.</summary>
internal sealed partial class InvariantChecker
{
    /// <summary>Number of successive actions without a change of the open screens, after which these count as impossible to leave.</summary>
    private const int MaxActionsPerScreen = 250;

    /// <summary>
    /// Factor by which the number of objects in the whole scene may grow at home until the game restarts. Leaves room for new buildings.
    /// </summary>
    private const int MaxObjectGrowthFactor = 2;

    /// <summary>Two texts may overlap up to this width or up to this height, in pixels.</summary>
    private const float MaxTextOverlap = 6;

    private readonly Dictionary<string, int> screenVisits = [];
    private string[] lastScreens = [];
    private int actionsOnScreen;
    private byte[]? recordBeforeClosing;
    private int? initialObjectCount;

    /// <summary>How often a check found each screen newly opened, by the name of its type.</summary>
    public IReadOnlyDictionary<string, int> ScreenVisits => screenVisits;

    /// <summary>The player while he is at home; null elsewhere and during the tutorial.</summary>
    public static Player? PlayerAtHome
        => GameEnvironment.GetGameLogicComponent() is { IsInitialized: true, IsBuildMode: true } && Player.Instance is { TutorialData.IsNotOver: false } player
            ? player
            : null;

    /// <summary>
    /// Returns the names of all open screens except notifications. A screen that is open twice is listed twice. The name of a message contains the
    /// beginning of its text, because different messages may be open together, for example if one comes while the player opens another.
    /// </summary>
    public static IEnumerable<string> GetOpenScreenNames()
        => GUIView.CreatedViews.Where(static view => view is not NotificationLabelUIView).Select(static view => view is MessageBoxUIView ? view.LogName : view.GetType().Name);

    /// <param name="tappableCount">Number of objects that take touches, for the message.</param>
    /// <param name="runFrames">Runs a few frames, so that the screen can finish its changes.</param>
    public void Check(int tappableCount, Action runFrames)
    {
        var visibility = new VisibilityChecker(World.Current);
        if (visibility.FindTexts().FirstOrDefault(static text => InvalidTextPattern().IsMatch(text)) is { } invalidText)
            throw new StepException($"The player sees an error message or a placeholder: \"{invalidText}\"");
        if (FindOverlappingTexts(World.Current.RootTransforms, visibility) is var (one, other))
            throw new StepException($"\"{one}\" and \"{other}\" overlap");
        if (Player.Instance?.Resources.GetBaseResources().FirstOrDefault(static it => it.Amount < 0 || it.Amount > it.MaxAmount) is { } invalidAmount)
            throw new StepException($"The player has {invalidAmount.Amount} {invalidAmount.Type}, but only 0 to {invalidAmount.MaxAmount} are allowed");

        string[] openScreens = [.. GUIView.CreatedViews.Select(static view => view.GetType().Name).Order(StringComparer.Ordinal)];
        if (openScreens.SequenceEqual(lastScreens))
        {
            if (++actionsOnScreen == MaxActionsPerScreen)
                throw new StepException($"The player can't leave {string.Join(", ", openScreens)}: the same screens are open after {MaxActionsPerScreen} actions, although {tappableCount} objects take touches");
            return;
        }
        if (GetOpenScreenNames().GroupBy(static name => name).FirstOrDefault(static it => it.Count() > 1) is { } twice)
            throw new StepException($"{twice.Key} is open twice");
        foreach (var name in openScreens.Except(lastScreens))
            screenVisits[name] = screenVisits.GetValueOrDefault(name) + 1;
        (lastScreens, actionsOnScreen) = (openScreens, 0);
        if (openScreens is [nameof(BuildMainUIView)] && PlayerAtHome != null)
            CheckHome(visibility, runFrames);
    }

    /// <summary>
    /// Remembers the player's record before the game closes, if he is at home and no server keeps the record. In a battle, closing the game would
    /// change the record, because it ends the battle.
    /// </summary>
    public void RememberRecord()
    {
        // The game does the same when it ends, because some changes enter the record only when their window closes.
        GameLogicComponent.Screens.CloseWindowsWithUnsavedChanges();
        recordBeforeClosing = PlayerAtHome is { } player && !GameEnvironment.GetGameLogicComponent()!.UseNetwork() ? SerializeUtils.GetByteArray(player) : null;
    }

    /// <summary>
    /// Compares the saved record with the one from <see cref="RememberRecord"/>. To be called directly after the game has reopened.
    /// </summary>
    public void CompareRecord()
    {
        // Each run of the game has its own initial number of objects.
        initialObjectCount = null;
        if (recordBeforeClosing == null)
            return;
        var saved = FileUtils.LoadLatestFile(GameLogicComponent.userFilenames) ?? throw new StepException("The game didn't save the player's record");
        if (RecordComparison.FindDifference(recordBeforeClosing, saved) is { } difference)
            throw new StepException("The saved record differs from the player's record before the restart: " + difference);
    }

    private void CheckHome(VisibilityChecker visibility, Action runFrames)
    {
        // Checks again a few frames later, because the screen may still be changing.
        if (FindInvisibleTouchTarget(visibility) != null)
            runFrames();
        if (FindInvisibleTouchTarget(visibility) is { } invisible)
            throw new StepException($"{invisible.Name} is invisible, but takes touches meant for the town");
        var objects = CountObjects(World.Current.RootTransforms);
        initialObjectCount ??= objects;
        if (objects > MaxObjectGrowthFactor * initialObjectCount)
            throw new StepException($"Objects accumulate in the home town: there are {objects}, but at first there were {initialObjectCount}");
    }

    private static SceneObject? FindInvisibleTouchTarget(VisibilityChecker visibility)
    {
        const int pointsPerSide = 8;
        for (var i = 0; i < pointsPerSide * pointsPerSide; i++)
        {
            var point = new Vector2(Screen.Width * (i % pointsPerSide + 0.5f), Screen.Height * (i / pointsPerSide + 0.5f)) / pointsPerSide;
            if (World.Current.Module<InterfaceTouchDispatcher>().Find(point) is { } it && visibility.GetVisibility(it).HiddenReason != null)
                return it;
        }
        return null;
    }

    /// <summary>Returns two overlapping texts with the same parent, such as a caption and its value; null if there are none.</summary>
    private static (string, string)? FindOverlappingTexts(IReadOnlyList<Transform> all, VisibilityChecker visibility)
    {
        var texts = new List<(Label Label, PixelBox Bounds)>();
        foreach (var it in all.Where(static it => it.SceneObject.ActiveSelf))
        {
            if (FindOverlappingTexts(it.Children, visibility) is { } below)
                return below;
            if (it.SceneObject.GetComponent<Label>() is not { Text.Length: > 0 } label || visibility.GetVisibility(it.SceneObject) is not { HiddenReason: null } seen)
                continue;
            // The area of the letters, which don't always fill the label.
            var size = seen.Box.Size * Vector2.Min(label.NaturalSize / label.Size, Vector2.One);
            var corner = seen.Box.Min + (seen.Box.Size - size) * (label.Alignment ?? label.Pivot).ToFraction();
            var letters = new PixelBox(corner, corner + size);
            foreach (var (other, place) in texts)
            {
                if (letters.Intersect(place).Size is { X: > MaxTextOverlap, Y: > MaxTextOverlap })
                    return (VisibilityChecker.GetText(other), VisibilityChecker.GetText(label));
            }
            texts.Add((label, letters));
        }
        return null;
    }

    private static int CountObjects(IReadOnlyList<Transform> all) => all.Sum(static it => 1 + CountObjects(it.Children));

    /// <summary>Matches texts that players must never see: exception messages, unfilled placeholders and NaN.</summary>
    [GeneratedRegex(@"Exception|Object reference|Parameter '|\{\d+\}|\bNaN\b")]
    private static partial Regex InvalidTextPattern();
}
