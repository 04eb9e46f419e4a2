/*
 * Requests the replay data of one course and lists its stages with score, grade and replay button.
 * OnPerform creates the view in the handler of the answer, so no window appears before the data is
 * there. Initialize then pairs the stories of the course with the fought battles by their
 * position. The onEndReplay handler is only passed through to RankingReplay.Play, which lets the
 * caller restore its screens after a replay.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the battles of a player's best course, with their replays.</summary>
public class ScoreEventReplayUIAction : GUISharedViewAction<ScoreEventReplayUIView>
{
    private readonly int eventId;
    /// <summary>
    /// The row of the ranking that was chosen. It supplies the ids for the request, and the name,
    /// leader card and score for the window.
    /// </summary>
    private readonly ScoreEventRankingUserData data;
    private readonly Action onEndReplay;

    private ScoreEventReplayUIAction(int eventId, ScoreEventRankingUserData data, Action onEndReplay)
    {
        (this.eventId, this.data, this.onEndReplay) = (eventId, data, onEndReplay);
        View.WindowTitle = data.Rank + "位 スコア詳細";
        OnClick("OkButton", View.Close);
    }

    /// <param name="onEndReplay">Called after a replay, when the event's main screen is open again.</param>
    public static void CreateAndPerform(int eventId, ScoreEventRankingUserData data, Action onEndReplay) =>
        new ScoreEventReplayUIAction(eventId, data, onEndReplay).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        session.WhenAnswered(
            session.ExecuteScoreEventService(new ScoreEventReplayDataCommand { UserId = data.UserId, CourseResultId = data.CourseResultId }), replays =>
            {
                View.Create();
                View.Initialize(eventId, data, replays, onEndReplay);
            });
    }
}

public class ScoreEventReplayUIView : GUIPopupView
{
    public ScoreEventReplayUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_REPLAY_POPUP);
    }

    public void Initialize(int eventId, ScoreEventRankingUserData data, ScoreEventReplayData replays, Action onEndReplay)
    {
        // The course rank comes from the answer, not from the ranking row, and decides which
        // stories and grade limits apply.
        var (chapter, rank) = (Master<ScoreEventStoryChapter>.Get(eventId), replays.CourseRank);
        foreach (var (index, story) in chapter.GetStories(rank).Index())
        {
            // Gives null when the player fought fewer battles than the course has stages. With
            // three stories and two details, index 2 yields null, and stage 3 shows "- pt" without
            // a grade.
            var battle = replays.Details?.ElementAtOrDefault(index);
            // Index counts from 0, but the widget names count from 1, as in "StageName_1". The
            // lambda reads battle when it is clicked, so building the row of a stage without a
            // battle doesn't dereference null.
            SetStageData(index + 1, chapter, rank, battle, () => RankingReplay.Play(story.Id, selectedCard: null, battle!.ReplayId, data.UserId, onEndReplay));
        }
        // Used for the grade, while the label shows data.Score. Battles of 1200 and 800 points
        // give the grade for 2000. Without details the sum is 0, but the grade is then hidden.
        var total = replays.Details?.Sum(static battle => battle.Score) ?? 0;
        FastFindInChildrenCache("LeaderCard")?.GetComponentInChildren<SquareCardComponent>(includeInactive: true)
            ?.SetCard(Master<CardType>.GetOrDefault(data.LeaderCardTypeId), "", isNew: false, "");
        UpdateProperties([
            PlainText("PlayerName", data.UserName ?? ""),
            Text("HighScore", replays.Details == null ? "- pt" : $"{UIUtils.ToAmount(data.Score)}pt"),
            GetGradeViewInfo("HighScoreGrade", replays.Details == null ? null : UIUtils.ToLargeIconSpriteName(chapter.GradeSetting.GetCourseInfo(rank)!.GetGradeBonus(total).t1)),
        ]);
    }

    /// <summary>
    /// A null sprite also turns the visibility off, so callers express "no grade" with null alone.
    /// </summary>
    private static GUIViewInfo GetGradeViewInfo(string name, string? sprite) => Picture(name, sprite, sprite != null);

    /// <param name="number">Number of the stage in the course, from 1.</param>
    /// <param name="battle">Null for a stage that the player hasn't fought.</param>
    private void SetStageData(int number, ScoreEventStoryChapter chapter, ScoreEventCourseRank rank, ScoreEventReplayDetailData? battle, Action play) => UpdateProperties([
        Text("StageName_" + number, $"{UIUtils.ToDisplay(rank)}:ステージ{number}"),
        Text("PlayerScore_" + number, battle == null ? "- pt" : $"{UIUtils.ToAmount(battle.Score)}pt"),
        GetGradeViewInfo("StageGrade_" + number, battle == null ? null : UIUtils.ToSmallIconSpriteName(chapter.GradeSetting.GetStageInfo(rank, number)!.GetGradeBonus(battle.Score).t1)),
        Button("ReplayButton_" + number, play, GameLogicComponent.CanReplay(battle)),
    ]);
}
