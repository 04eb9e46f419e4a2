using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The phases of the result screen, which its animator starts.</summary>
public partial class BattleResultComponent
{
    private static readonly WaitSeconds wait1s = new(1);
    private static readonly WaitSeconds wait100ms = new(0.1f);
    private static readonly WaitSeconds GaugeSoundWaitTime = new(0.04f);

    private readonly List<VKUITextAnimation> counters = [];

    /// <summary>The coroutine that starts the next phase when the animations of the current one have ended.</summary>
    private Coroutine? phaseRoutine;
    private bool areExperienceGaugesStarted;
    private bool skip;
    private SquareRewardUIViewComponent? squareRewardUIViewComponent;

    private bool AreResourceCountersFinished => trophy.IsFinised && gold!.IsFinised && wheat!.IsFinised && milk!.IsFinised;

    /// <summary>
    /// Called by the first animation clip. If the player skips that part of the clip, <see cref="StartExperienceGauge"/> calls this method instead.
    /// </summary>
    public void StartPercentLabelAnimation()
    {
        counters.Add(VKUITextAnimation.Begin(percentLabel, CountUpSeconds, 0, Result.CurrentValue, "%"));
        var time = VKUITextAnimation.Begin(clearTimeLabel, CountUpSeconds, 0, Result.BattleEndTime / Scheduler.FIXED_FPS, mode: VKUITextAnimation.Mode.TIME);
        if (BattlePlayer.BattleMode is not (BattleMode.Multi or BattleMode.Tournament) && !IsScoreEventBattle)
            time.Finished += () => clearTimeLabel.Text = UIUtils.ToBattleTimeFrameString(Result.BattleEndTime);
        counters.Add(time);
        if (IsScoreEventBattle)
            AnimateScore();
    }

    public void PlayWinVoice()
    {
        if (Result.Won)
            SoundManager.StopAndPlay(mainCardType!, UnitSEType.WinVoice);
    }

    public void PlayWinFire()
    {
        if (Result.Won)
            SoundManager.PlayCommonSE(SEClips.BattleResult_Fire);
    }

    /// <summary>Plays the sound of a star if the player has won it. Each star has its own sound.</summary>
    /// <param name="star">Number of the star, from 1.</param>
    public void PlayStar(int star)
    {
        if (starObjects[star - 1].ActiveSelf)
            SoundManager.PlayCommonSE(star switch { 1 => SEClips.GetStar, 2 => SEClips.GetSecondStar, _ => SEClips.GetThirdStar });
    }

    public void StartExperienceGauge()
    {
        // The player may have skipped the first clip before it started the counters.
        if (!areExperienceGaugesStarted && counters.Count == 0)
            StartPercentLabelAnimation();
        counters.ForEach(static countUp => countUp.SetCurrentValueToEnd());
        counters.Clear();
        // This method is called twice: at the end of the clip, and by the state that follows. The gauges start only once, but WaitForExperience must
        // run again, because entering the state has reset the animator's "Transition" flag.
        if (!areExperienceGaugesStarted)
            teamGridItemUIViewComponents.ForEach(static slot => slot.StartExperienceGauge());
        areExperienceGaugesStarted = true;
        StartPhaseRoutine(WaitForExperience());
    }

    public void EndExperienceGauge()
    {
        StopPhaseRoutine();
        SkipExperience();
        SetActive(continueLabel?.SceneObject, true);
        VKUIElementComponentNGUI.ForgetClickedPanel();
    }

    public void StartSwitchingAnimation()
    {
        SkipExperience();
        SetActive(continueLabel?.SceneObject, false);
        // Hides the advice, because the rewards appear in its place.
        SetActive(adviceLabel?.SceneObject, false);
    }

    public void StartAcquiredResources()
    {
        trophy.StartAnimation();
        gold!.StartAnimation();
        wheat!.StartAnimation();
        milk!.StartAnimation();
        StartPhaseRoutine(WaitForResourceCounters());
        StartCoroutine(PlayGaugeSound());
    }

    public void StartGetReward()
    {
        trophy.Skip();
        gold!.Skip();
        wheat!.Skip();
        milk!.Skip();
        StartPhaseRoutine(RevealRewards());
    }

    /// <summary>Called when all rewards have been revealed. Shows that a click closes the screen.</summary>
    public void StartGetReward2()
    {
        SetActive(backLabel?.SceneObject, true);
        VKUIElementComponentNGUI.ForgetClickedPanel();
    }

    public void OnStateMachineExit()
    {
        StopPhaseRoutine();
        SetActive(backLabel?.SceneObject, false);
        view?.CloseAndContinue();
    }

    private void ClickEvent(VKUIElementComponent element)
    {
        if (!areExperienceGaugesStarted)
            animator.SkipToEnd();
        else if (squareRewardUIViewComponent == null)
            animator.SetBool("Skip", true);
        else if (squareRewardUIViewComponent.IsNewReward)
            newCardGetEffect!.Transition();
        else
        {
            squareRewardUIViewComponent.Skip();
            skip = true;
        }
    }

    private void AnimateScore()
    {
        var score = VKUITextAnimation.Begin(damageScoreLabel, CountUpSeconds, 0, Result.ScoreEventTotalScore ?? 0);
        score.Finished += ShowGrade;
        counters.Add(score);
    }

    /// <summary>Shows the grade and its points. If the battle has no score, shows a notice that the event is over.</summary>
    private void ShowGrade()
    {
        if (Result.ScoreEventTotalScore is not { } score)
        {
            SetActive(eventEndLabel?.SceneObject, true);
            return;
        }
        var field = BattlePlayer.Field;
        var grades = Master<ScoreEventStoryChapter>.Get(field.EventId!.Value).GradeSetting;
        var (grade, points) = grades.GetStageInfo(field.ScoreEventCourseRank!.Value, field.ScoreEventStageNumber!.Value)!.GetGradeBonus(score);
        (eventPointLabel.Text, eventGradeIconSprite!.SpriteName) = ($"+{UIUtils.ToAmount(points)}pt", UIUtils.ToLargeIconSpriteName(grade));
        SetActive(eventGradeIconSprite.SceneObject, true);
    }

    private void StartPhaseRoutine(IEnumerator routine)
    {
        StopPhaseRoutine();
        phaseRoutine = StartCoroutine(routine);
    }

    private void StopPhaseRoutine()
    {
        StopCoroutine(phaseRoutine);
        phaseRoutine = null;
    }

    private void SkipExperience()
    {
        foreach (var slot in teamGridItemUIViewComponents)
        {
            if (!slot.isFinished)
                slot.SkipExperienceGauge();
        }
    }

    private IEnumerator WaitForExperience()
    {
        while (!teamGridItemUIViewComponents.All(static slot => slot.isFinished))
            yield return null;
        animator.SetBool("Transition", true);
    }

    private IEnumerator WaitForResourceCounters()
    {
        while (!AreResourceCountersFinished)
            yield return null;
        yield return wait1s;
        animator.SetBool("Transition", true);
    }

    private IEnumerator PlayGaugeSound()
    {
        while (!AreResourceCountersFinished)
        {
            SoundManager.PlayCommonSE(SEClips.BattleResult_Gauge);
            yield return GaugeSoundWaitTime;
        }
    }

    /// <summary>Reveals the rewards one after the other. A click skips the animations up to the next new card.</summary>
    private IEnumerator RevealRewards()
    {
        skip = false;
        foreach (var slot in squareRewardUIViewComponents)
        {
            squareRewardUIViewComponent = slot;
            skip &= !slot.IsNewReward;
            slot.StartAnimation();
            if (skip)
                slot.Skip();
            if (slot is { IsNewReward: true, RewardElement: Card card })
            {
                newCardGetEffect!.SceneObject.SetActive(true);
                newCardGetEffect.SetNewCard(card.Type);
                while (newCardGetEffect.IsActive())
                    yield return null;
                newCardGetEffect.DestroyUnitTexture();
            }
            while (!slot.IsFinised)
                yield return null;
            if (!skip)
                yield return wait100ms;
        }
        squareRewardUIViewComponent = null;
        skip = false;
        animator.SetBool("Transition", true);
    }
}
