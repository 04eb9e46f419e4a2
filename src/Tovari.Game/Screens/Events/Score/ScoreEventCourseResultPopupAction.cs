/*
 * Shows how the score of a finished course came about and compares it with the previous high
 * score. Unseen results wait in a queue in the player's event data; CreateAndPerform shows the one
 * at its head and returns an action that removes it, saves and plays the sound. The view receives
 * the result through SetCourse, which must precede Create and Initialize because the background
 * path and the labels depend on it. Initialize then fills the summary, the stage bonuses, the
 * special cards and the best card, whose texture is held until the window is destroyed.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the score of a finished course, and how it was calculated.</summary>
public class ScoreEventCourseResultPopupAction : GUISharedViewAction<ScoreEventCourseResultPopupView>
{
    private ScoreEventCourseResultPopupAction(ScoreEventPlayer eventPlayer, ScoreEventCourseResult currentResult, long oldHighScore)
    {
        View.SetCourse(eventPlayer, currentResult, oldHighScore);
        OnClick("StartButton", View.Back);
    }

    /// <summary>Shows the oldest result that the player hasn't seen yet.</summary>
    /// <returns>An action that marks the result as seen. Call it when no other window covers the result. Null if there is no result.</returns>
    public static Action? CreateAndPerform(ScoreEventPlayer eventPlayer, SceneObject? sender = null)
    {
        // Only peeks, so the result stays in the queue until the returned action runs.
        if (!eventPlayer.NeedPopupCourseResult.TryPeek(out var result))
            return null;
        // The queue holds pairs: t1 is the course result, t2 the high score to compare it with.
        var popup = new ScoreEventCourseResultPopupAction(eventPlayer, result.t1, result.t2);
        popup.Perform(sender);
        return () =>
        {
            // Removes whatever is at the head of the queue, so the action may run only once for
            // each window. A second call would drop a result that hasn't been shown.
            eventPlayer.NeedPopupCourseResult.TryDequeue(out _);
            Tovari.GameLogicComponent.Instance!.SaveSoon();
            popup.View.PlaySE();
        };
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize();
    }
}

public class ScoreEventCourseResultPopupView : GUIStackableView
{
    private ScoreEventPlayer eventPlayer = null!;
    private ScoreEventCourseResult course = null!;
    private long oldHighScore;
    /// <summary>
    /// Owned by this view: SetMVPCard obtains it and OnDestroyed destroys it. Stays null if there
    /// is no best card or no widget for it.
    /// </summary>
    private UnitTextureData? cardTextureData;
    private TextureWidget? cardTexture;

    public ScoreEventCourseResultPopupView() => TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_COURSE_RESULT);

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableHeader => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;
    protected override string BackgroundTexturePath => UIUtils.GetBackgroudTexturePath(eventPlayer.Event);

    /// <summary>
    /// Equalling the old score doesn't count: 5000 after 5000 shows the old high score, while 5001
    /// shows the update and a difference of 1.
    /// </summary>
    private bool IsNewHighScore => course.EventPoint > oldHighScore;

    private ScoreEventBonusSetting Bonuses => eventPlayer.Event.ScoreBonusSetting;

    public void SetCourse(ScoreEventPlayer eventPlayer, ScoreEventCourseResult course, long oldHighScore) =>
        (this.eventPlayer, this.course, this.oldHighScore) = (eventPlayer, course, oldHighScore);

    public void Initialize()
    {
        // The grade depends on the sum of the battle scores, before bonuses, while the total shown
        // below is the course's EventPoint. In the pair, t1 is the grade and t2 its points. The
        // event must have grades for this rank.
        var grade = eventPlayer.Event.GradeSetting.GetCourseInfo(course.Rank)!.GetGradeBonus(course.StageTotalBattleScore);
        // The rate of the medal bonus is what is added to 100 percent: a rate of 20 is shown as
        // ×120％.
        UpdateProperties([
            Text("course_title", $"{eventPlayer.Event.Title}　{UIUtils.ToDisplay(course.Rank)}"),
            new GUIViewInfo { Name = "GradeIconLarge", SpriteName = UIUtils.ToLargeIconSpriteName(grade.t1) },
            Picture("GradeIconSmall", UIUtils.ToSmallIconSpriteName(grade.t1)),
            Text("course_score", $"{UIUtils.ToAmount(grade.t2)}pt"),
            Text("medal_bonus_count", $"{course.TotalStar}/{ScoreEventStoryChapter.COURSE_MAX_STAR}"),
            Text("medal_bonus_rate", $"×{Bonuses.GetStarBonusRate(course.TotalStar) + 100}％"),
            Text("total_score", $"{UIUtils.ToAmount(course.EventPoint)}pt"),
            Visible("high_score_title", !IsNewHighScore),
            Text("high_score_old", $"{UIUtils.ToAmount(oldHighScore)}pt", !IsNewHighScore),
            Text("high_score_diff", IsNewHighScore ? $"(+{UIUtils.ToAmount(course.EventPoint - oldHighScore)}pt)" : "", IsNewHighScore),
            Visible("high_score_update", IsNewHighScore),
        ]);
        // These three steps fill parts of the window that exist only after Create; two of them
        // search RootObject for their widgets.
        SetStageBonuses();
        SetSpecialCards();
        SetMVPCard();
    }

    /// <summary>Plays a sound for a new high score, after the loading indicator has disappeared.</summary>
    public void PlaySE()
    {
        if (IsNewHighScore)
            GameLogicComponent.StartCoroutine(SessionRoutines.WaitUntil(static () => !Loader.IsActiveEffect, static () => SoundManager.PlayCommonSE(SEClips.EventHightScoreSE)));
    }

    /// <summary>
    /// Destroys the texture data and takes texture and material off the widget, so that it doesn't
    /// keep referring to them. The widget may be missing or already destroyed, hence the check.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        cardTextureData?.Destroy();
        cardTextureData = null;
        if (cardTexture.Exists())
            (cardTexture.Texture, cardTexture.Material) = (null, null);
    }

    private void SetStageBonuses()
    {
        // Bonuses for battle scores are only displayed if the first stage has one.
        var hasScoreBonus = Bonuses.GetBattleScoreBonus(course.Rank, 1) != null;
        var (totalTimeBonus, totalScoreBonus) = (0L, 0L);
        // Stages count from 1 and the list from 0. Only stages with a result are visited, so the
        // labels of the others are left alone.
        for (var stage = 1; stage <= course.StageResults.Count; stage++)
        {
            var result = course.StageResults[stage - 1];
            var timeBonus = result.GetRemainingTimeTotalBonusBuildings(Bonuses, course.Rank);
            // Without score bonuses this stays 0, so the hidden column adds nothing to the total.
            // Time bonuses of 100, 200 and 300 then give 600 for Bonus_Total.
            var scoreBonus = hasScoreBonus ? Bonuses.GetBattleScoreBonus(course.Rank, stage, result.TotalBattleScore) : 0;
            (totalTimeBonus, totalScoreBonus) = (totalTimeBonus + timeBonus, totalScoreBonus + scoreBonus);
            UpdateProperties([
                Text("timebonus_" + stage, $"{UIUtils.ToAmount(timeBonus)}"),
                Text("BattleScoreBonus_" + stage, $"{UIUtils.ToAmount(scoreBonus)}"),
            ]);
        }
        UpdateProperties([
            Visible("BattleScoreBonus", hasScoreBonus),
            Text("BattleScoreBonus_Total", $"＋ {UIUtils.ToAmount(totalScoreBonus)}pt"),
            Text("Bonus_Total", $"＋ {UIUtils.ToAmount(totalTimeBonus + totalScoreBonus)}pt"),
        ]);
    }

    private void SetSpecialCards()
    {
        var grid = RootObject!.GetComponentInNamedChild<Grid>("SpecialCard_Grid", includeInactive: true)!;
        // Emptied first, so that filling the grid again doesn't duplicate the cards.
        UIUtils.Clear(grid);
        var cards = Bonuses.GetEnableSpecialCardTypes(Player, course);
        foreach (var card in cards)
        {
            UIUtils.AddCardType(grid, GUITemplatePaths.SCORE_EVENT_BATTLE_CONFIRM_SCROLL_ITEM_SPECIAL_CARD, card.Card, $"＋{card.Rate}％", Color.White)
                .SetLimitBreakCount(card.LimitBreakCount);
        }
        grid.Reposition();
        // The rates are added to each other, not multiplied: cards with 20 and 30 give ×150％.
        // Without special cards the rate is ×100％.
        UpdateProperties([
            Text("card_bonus_count", cards.Count > 0 ? cards.Count + "将兵" : "なし"),
            Text("card_bonus_rate", $"×{cards.Sum(static card => card.Rate) + 100}％"),
        ]);
    }

    /// <summary>Shows the card with the highest total score over all stages; in case of a tie, the first one.</summary>
    private void SetMVPCard()
    {
        // Pairs each card type with its score, stage by stage; a missing list counts as empty, and
        // surplus entries of the longer list are dropped. Scores are then summed by type: one with
        // 300 and 200 beats one with a single 400. With no entries at all the result is null.
        var best = course.StageResults.SelectMany(static stage => (stage.CardTypes ?? []).Zip(stage.BattleScores ?? []))
            .GroupBy(static entry => entry.First, static entry => entry.Second).MaxBy(static scores => scores.Sum())?.Key;
        cardTexture = RootObject!.GetComponentInNamedChild<TextureWidget>("card_main", includeInactive: true);
        // Without a best card or a widget, the widget keeps the look that the template gives it.
        if (best == null || !cardTexture.Exists())
            return;
        cardTextureData = UnitTextureManager.Instance.GetUnitTextureData(best);
        cardTextureData.SetUITextures(cardTexture);
    }
}
