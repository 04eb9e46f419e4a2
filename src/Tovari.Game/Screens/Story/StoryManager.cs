using System.Collections;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>How a story scene ended.</summary>
public enum StoryEndState
{
    /// <summary>The scene doesn't exist.</summary>
    NoStory,
    Read,
    Skipped,
}

/// <summary>Finds and plays story scenes, and saves which ones were read.</summary>
public static class StoryManager
{
    public const string SCENARIOS_PATH = "Stories/AdvImportScenariosBroker.asset";

    /// <summary>The labels of the scenes found so far; null unless <see cref="CreateScenariosCacheRoutine"/> is running or complete.</summary>
    public static HashSet<string>? SCENARIOS_CACHE => State.ScenarioLabels;

    /// <summary>Whether the cache contains all labels.</summary>
    public static bool IsCreatedScenariosCache => State.IsComplete;

    private static Cache State => World.Current.State<Cache>();

    /// <summary>All files with story scenes. The content builder lists them in a single chapter.</summary>
    private static IEnumerable<ImportedBook> Books => GetScenarios().Chapters.FirstOrDefault()?.Books ?? [];

    public static ImportedScenarios GetScenarios() => Resources2.Load<AdvImportScenariosBroker>(SCENARIOS_PATH, allowNull: false)!.scenarios;

    /// <summary>Fills the cache, which makes it faster to check whether scenes exist. Adds one label per frame.</summary>
    public static IEnumerator CreateScenariosCacheRoutine()
    {
        var state = State;
        if (state.ScenarioLabels != null)
            yield break;
        var watch = Stopwatch.StartNew();
        state.ScenarioLabels = [];
        try
        {
            foreach (var label in Books.SelectMany(static book => book.Sheets))
            {
                state.ScenarioLabels.Add(label);
                yield return null;
            }
            state.IsComplete = true;
            DebugLog.Log($"Created Scenarios Cache. time: {watch.ElapsedMilliseconds}ms");
        }
        finally
        {
            // The session may restart before the cache is complete. The next session fills it again.
            if (!state.IsComplete)
                state.ScenarioLabels = null;
        }
    }

    public static bool ContainsScenario(string scenarioLabel)
    {
        if (TryContainsScenarioFromCache(scenarioLabel, out var isContains))
        {
            DebugLog.Log("ContainsScenario from cache");
            return isContains;
        }
        DebugLog.Log("ContainsScenario from list");
        if (FindBook(scenarioLabel) == null)
            return false;
        SCENARIOS_CACHE?.Add(scenarioLabel);
        return true;
    }

    /// <summary>Returns whether <paramref name="isContains"/> is reliable: an incomplete cache may lack the scene.</summary>
    public static bool TryContainsScenarioFromCache(string scenarioLabel, out bool isContains)
    {
        isContains = SCENARIOS_CACHE?.Contains(scenarioLabel) == true;
        return isContains || IsCreatedScenariosCache;
    }

    public static string GetScenarioLabel(string scenarioName, int stageId, bool isBattleEnded)
    {
        var label = $"{scenarioName}_{stageId}{(isBattleEnded ? "_b" : "_a")}";
        DebugLog.Log("#### scenarioLabel = " + label);
        return label;
    }

    /// <summary>Plays a scene and marks it as read. If it doesn't exist, calls the callback immediately.</summary>
    public static void TryPerformStoryUtageUIAction(IUtageSettings settings, Action<StoryEndState>? callback)
    {
        var label = settings.GetScenarioLabel();
        if (!ContainsScenario(label))
        {
            callback?.Invoke(StoryEndState.NoStory);
            return;
        }
        new StoryUtageUIAction(label, settings.GetLogName(), isSkipped => callback?.Invoke(isSkipped ? StoryEndState.Skipped : StoryEndState.Read))
        {
            DisableSkipButton = settings.DisableSkipButton,
        }.Perform();
        ReadStory(settings);
    }

    /// <summary>Marks a scene as read, on this machine and on the server.</summary>
    public static void ReadStory(IUtageSettings settings)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var (category, id, isEpilogue) = (settings.GetCategory(), settings.GetId(), settings.IsEpilogue());
        session.StoryDatabase?.Read(category, id, isEpilogue);
        session.SaveSoon();
        session.WhenAnsweredWithoutBlocking(session.ExecuteStoryService(new ReadStoryCommand(category, id, isEpilogue)), static _ => DebugLog.Log("ストーリーを開きました。"));
    }

    /// <summary>Loads a scene. Returns null if it doesn't exist.</summary>
    internal static Scenario? Load(string label)
    {
        if (FindBook(label) is not { } book)
            return null;
        var (scenes, mistakes) = ScenarioReader.Read(Resources2.Load<TextAsset>(book.Name + ".txt", allowNull: false)!.Text);
        // The content builder rejects mistakes, but downloaded content may be newer than this program.
        foreach (var mistake in mistakes)
            LogService.LogWarning($"{book.Name}({mistake.Line}): {mistake.Text}");
        return scenes.FirstOrDefault(scene => scene.Label == label);
    }

    private static ImportedBook? FindBook(string label) => Books.FirstOrDefault(book => book.Sheets.Contains(label));

    private class Cache
    {
        public HashSet<string>? ScenarioLabels { get; set; }

        public bool IsComplete { get; set; }
    }
}
