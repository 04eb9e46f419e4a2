/*
 * Shows the rules of an event as pages of pictures. GetByEventSummaryType turns the event type
 * into a setting, the action's constructor stores it in the view and connects the buttons, and
 * OnPerform then creates and initializes the view. CreateSubview takes the picture folder and the
 * list file from that setting, so it must be in place before the view is created.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the rules of an event in pictures, with a button to its help page.</summary>
public class EventSummaryUIAction : GUISharedViewAction<EventSummaryUIView>
{
    public EventSummaryUIAction(EventSummarySetting setting)
    {
        (View.EventSumarySetting, View.WindowTitle) = (setting, setting.WindowTitle);
        Properties.AddRange(View.ArrowButtonInfos);
        OnClick("CloseButton", View.Close);
        OnClick("HelpButton", it => new GUIWebViewAction(setting.URLType).Perform(it));
    }

    public static void CreateAndPerform(EventSummaryType type, SceneObject? sender = null) =>
        new EventSummaryUIAction(EventSummarySetting.GetByEventSummaryType(type)).Perform(sender);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }
}

public enum EventSummaryType
{
    Tournament,
    ScoreEvent,
    RaidBossEvent,
}

/// <param name="URLType">The help page.</param>
/// <param name="SettingDir">The folder of the pictures and of the CSV file that lists them.</param>
public record EventSummarySetting(URLType URLType, string WindowTitle, string SettingDir, string SettingCSV)
{
    private const string LIST_FILE_NAME = "summary_images.csv";

    /// <summary>
    /// Maps an event type to its help page, title and pictures. The list file is
    /// league_summary_images.csv for Tournament and plain summary_images.csv for the other two. A
    /// new enum member needs an arm here, otherwise opening its summary throws.
    /// </summary>
    public static EventSummarySetting GetByEventSummaryType(EventSummaryType type) => type switch
    {
        EventSummaryType.Tournament => new(URLType.Help_Tournament, "階級戦", "UI/UIResource/UIImages/", "league_" + LIST_FILE_NAME),
        EventSummaryType.ScoreEvent => new(URLType.ScoreEvent_Help, "ルール概要", UIUtils.GetScoreEventCommonUIPath(), LIST_FILE_NAME),
        EventSummaryType.RaidBossEvent => new(URLType.RaidBossEvent_Help, "概要", UIUtils.GetRaidBossEventSummaryUIPath(), LIST_FILE_NAME),
        _ => throw new ArgumentException($"{type} has no summary. Define one in GetByEventSummaryType."),
    };
}

public class EventSummaryUIView : GUITexturePagesView
{
    public EventSummaryUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_SUMMARY);
    }

    /// <summary>
    /// Null until the action's constructor sets it. CreateSubview relies on it.
    /// </summary>
    public EventSummarySetting EventSumarySetting { get; set; } = null!;

    protected override GUITextureScrollSubview CreateSubview(SceneObject? contentObject) =>
        new EventSummarySelectorSubview(this, contentObject, EventSumarySetting.SettingDir, EventSumarySetting.SettingCSV);
}

public class EventSummarySelectorSubview(GUIViewNGUI view, SceneObject? contentObject, string settingDir, string settingCsv)
    : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => settingDir;

    protected override string SETTING_CSV => settingCsv;
}
