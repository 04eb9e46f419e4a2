/*
 * Picks the grades of one stage or of a whole course and lists the score needed for each in a
 * popup. The action's constructor stores them in GradeInfo before the window is performed, because
 * OnCreated reads them to fill the labels.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the score that each grade requires.</summary>
public class ScoreEventGradeInfoPopupAction : GUISharedViewAction<ScoreEventGradeInfoPopupView>
{
    public ScoreEventGradeInfoPopupAction(ScoreEventGradeInfo gradeInfo)
    {
        View.GradeInfo = gradeInfo;
        OnClick("OkButton", View.Close);
    }

    /// <param name="stageNum">Number of the stage, from 1; −1 for the whole course.</param>
    public static void CreateAndPerform(ScoreEventStoryChapter scoreEvent, ScoreEventCourseRank courseRank, int stageNum, SceneObject? sender = null)
    {
        var grades = scoreEvent.GradeSetting;
        // The event must have grades for this rank and stage; a null would only fail later, in
        // OnCreated.
        new ScoreEventGradeInfoPopupAction((stageNum == -1 ? grades.GetCourseInfo(courseRank) : grades.GetStageInfo(courseRank, stageNum))!).Perform(sender);
    }
}

public class ScoreEventGradeInfoPopupView : GUIPopupView
{
    public ScoreEventGradeInfoPopupView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "グレード確認");
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_GRADE_INFO_POPUP);
    }

    public ScoreEventGradeInfo GradeInfo { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // In each pair, t1 completes the name of the label and t2 is the minimum score, so the
        // template needs one matching label for each grade.
        UpdateProperties([.. GradeInfo.GetDisplayInfos().Select(static info => Text("Score_" + info.t1, $"{UIUtils.ToAmount(info.t2)}pt以上"))]);
    }
}
