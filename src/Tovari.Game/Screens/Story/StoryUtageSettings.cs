namespace Tovari;

/// <summary>Identifies a scene and defines how it is saved as read.</summary>
public interface IUtageSettings
{
    /// <summary>Whether the scene has no skip button.</summary>
    bool DisableSkipButton { get; }

    string GetScenarioLabel();

    /// <summary>Returns the scene's name for the log of opened screens.</summary>
    string GetLogName();

    StoryCategory GetCategory();

    int GetId();

    /// <summary>Returns whether the scene comes after the battle.</summary>
    bool IsEpilogue();
}

/// <summary>The scene of a stage, before its battle or after it.</summary>
public class StoryUtageSettings(CampaignData.Stage stage, bool isBattleEnded) : IUtageSettings
{
    private const StoryCategory scenarioType = StoryCategory.STORY;

    private readonly string logName = $"{stage.id},{stage.name}";

    public bool DisableSkipButton => false;

    public string GetScenarioLabel() => StoryManager.GetScenarioLabel(scenarioType.ToScenarioName(), stage.id, isBattleEnded);

    public string GetLogName() => logName;

    public StoryCategory GetCategory() => scenarioType;

    public int GetId() => stage.id;

    public bool IsEpilogue() => isBattleEnded;
}

/// <summary>A scene of an event.</summary>
public class LimitedStoryUtageSettings(int id, bool isBattleEnded) : IUtageSettings
{
    private const StoryCategory scenarioType = StoryCategory.LIMITED;

    private readonly string logName = id + ",LIMITED";

    public bool DisableSkipButton => false;

    public string GetScenarioLabel() => StoryManager.GetScenarioLabel(scenarioType.ToScenarioName(), id, isBattleEnded);

    public string GetLogName() => logName;

    public StoryCategory GetCategory() => scenarioType;

    public int GetId() => id;

    public bool IsEpilogue() => isBattleEnded;
}

/// <summary>The scene before or after the tutorial's battle.</summary>
public class TutorialUtageSettings(bool isBattleEnded) : IUtageSettings
{
    private const string SCENARIO_NAME_BEFORE = "チュートリアル前半";
    private const string SCENARIO_NAME_AFTER = "チュートリアル後半";
    private const StoryCategory scenarioType = StoryCategory.TUTORIAL;

    public bool DisableSkipButton => false;

    public string GetScenarioLabel() => StoryManager.GetScenarioLabel(scenarioType.ToScenarioName(), 0, isBattleEnded);

    public string GetLogName() => isBattleEnded ? SCENARIO_NAME_AFTER : SCENARIO_NAME_BEFORE;

    public StoryCategory GetCategory() => scenarioType;

    public int GetId() => 0;

    public bool IsEpilogue() => isBattleEnded;
}
