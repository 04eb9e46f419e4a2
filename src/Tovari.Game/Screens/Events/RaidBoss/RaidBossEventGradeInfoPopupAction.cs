/*
 * Shows the grade thresholds of one fort at a time, with a tab for each difficulty in
 * FortDifficulties. The constructor stores the map and connects the tabs, and OnPerform creates
 * the view before it selects Easy. Each selection looks up the fort through the map's stage IDs
 * and rewrites the score labels.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the score that each grade requires, for each fort of a map.</summary>
public class RaidBossEventGradeInfoPopupAction : GUISharedViewAction<RaidBossEventGradeInfoPopupView>
{
    public RaidBossEventGradeInfoPopupAction(RaidBossEventMap raidBossEventMap)
    {
        View.RaidBossEventMap = raidBossEventMap;
        // The number of the difficulty is part of the button's name, and of the background's name
        // in ChangeGradeInfo, so both must match the template.
        foreach (var difficulty in RaidBossEventGradeInfoPopupView.FortDifficulties)
            OnClick($"Group{(int)difficulty}Button", () => View.ChangeGradeInfo(difficulty));
        OnClick("OkButton", View.Close);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.ChangeGradeInfo(Difficulty.Easy);
    }
}

public class RaidBossEventGradeInfoPopupView : GUIPopupView
{
    public static readonly Difficulty[] FortDifficulties = [Difficulty.Easy, Difficulty.Normal, Difficulty.Hard];

    public RaidBossEventGradeInfoPopupView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "グレード確認");
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_GRADE_INFO_POPUP);
    }

    public RaidBossEventMap RaidBossEventMap { get; set; } = null!;

    public void ChangeGradeInfo(Difficulty difficulty)
    {
        // Updates all tabs, so that the previously selected one loses its highlight.
        UpdateProperties(FortDifficulties.Select(fort => Picture($"Group{(int)fort}Background", fort == difficulty ? "button_white_small2_on" : "button_tab")));
        if (Master<RaidBossEventStageType>.GetOrDefault(RaidBossEventMap.StageTypeIdDictionary!.GetValueOrDefault(difficulty)) is not { } fort)
        {
            LogService.LogWarning("stageData == null");
            return;
        }
        // The first value of each pair completes the label's name, and the second is the required
        // score.
        UpdateProperties(fort.GradeInfo.GetDisplayInfos().Select(static info => Text("Score_" + info.t1, $"{UIUtils.ToAmount(info.t2)}pt以上")));
    }
}
