using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the score of an event battle, the progress to the next grade, and how much of the bonus for destroying a bonus building is left. The bonus
/// is added when the energy ball from that building arrives.
/// </summary>
public class DamageScoreGaugeComponent : UpdatableMonoBehaviour, IBonusBallTarget
{
    /// <summary>Full bar in the colour of the previous grade; at the lowest grade, the progress to the next one.</summary>
    [TemplateField] private ProgressBar backgroundSlider;

    /// <summary>Progress from the current grade to the next one; empty at the lowest grade.</summary>
    [TemplateField] public ProgressBar foregroundSlider;

    /// <summary>One sprite per grade, each in its own colour. If there are too few sprites, they repeat.</summary>
    [TemplateField] private SpriteWidget[] gaugeSprites = [];
    [TemplateField] public Label scoreLabel;
    [TemplateField] public SpriteWidget gradeIconSprite;
    [TemplateField] private ProgressBar bonusSlider;
    [TemplateField] private SpriteWidget bonusSuccessSprite;
    [TemplateField] private SpriteWidget bonusSliderThumb;

    private int[]? gaugeSpritesDepth;
    private Field? field;
    private ScoreEventStoryChapter? currentEvent;
    private ScoreEventCourseRank currentRank;
    private ScoreEventGradeInfo? gradeInfo;

    /// <summary>Number of the displayed grade; −1 until a grade has been displayed.</summary>
    private int lastNumber = -1;

    /// <summary>The score without the bonus.</summary>
    private long damageScore;

    /// <summary>The displayed score, which counts up to <see cref="Value"/>.</summary>
    private double processingDamageScore;
    private FixedPoint bonusRate;
    private int bonusConstantTime;
    private int bonusLimitTime;
    private bool needUpdateBonusGauge;

    /// <summary>The score including the bonus.</summary>
    public long Value => damageScore + (long)(damageScore * (bonusRate / FixedPoint.Create(100)).ToFloat());

    public Transform BallTarget => bonusSliderThumb.Transform;

    public void Initialize(Field field)
    {
        Clear();
        if (field.EventId is not { } eventId || Master<ScoreEventStoryChapter>.GetOrDefault(eventId) is not { } chapter)
            return;
        (this.field, currentEvent, currentRank) = (field, chapter, field.ScoreEventCourseRank!.Value);
        gradeInfo = chapter.GradeSetting.GetStageInfo(currentRank, field.ScoreEventStageNumber!.Value);
        (bonusConstantTime, bonusLimitTime) = chapter.ScoreBonusSetting.GetTimeSettingBuildingBonus(currentRank);
        gaugeSpritesDepth ??= [.. gaugeSprites.Select(static sprite => sprite.Depth)];
        (backgroundSlider.Value, foregroundSlider.Value) = (0, 0);
        (damageScore, processingDamageScore, bonusRate, needUpdateBonusGauge) = (0, 0, FixedPoint.ZERO, false);
        ShowScore();
        field.BattlePlayer!.OnUpdateTotalDamageScoreObservers += OnUpdateDamageScore;
        field.OnAssaultSecondObservers += OnAssault;
    }

    public void Clear()
    {
        if (field == null)
            return;
        field.BattlePlayer!.OnUpdateTotalDamageScoreObservers -= OnUpdateDamageScore;
        field.OnAssaultSecondObservers -= OnAssault;
        (field, currentEvent, gradeInfo) = (null, null, null);
    }

    public override void FastUpdate()
    {
        if (field == null)
            return;
        if (processingDamageScore < Value)
        {
            processingDamageScore = Math.Min(processingDamageScore + Value * (double)Time.Delta, Value);
            ShowScore();
        }
        if (needUpdateBonusGauge)
            UpdateBonusGauge(field.Scheduler!.GameTime);
    }

    /// <summary>Called when a bonus building has been destroyed before its bonus ran out. Stops the countdown of the bonus.</summary>
    public void OnStartBonusBall(MapElement building, int gameTime) => needUpdateBonusGauge = false;

    /// <param name="gameTime">Frame in which the building was destroyed.</param>
    public void OnReachedBonusBall(MapElement building, int gameTime)
    {
        if (currentEvent == null)
            return;
        needUpdateBonusGauge = false;
        ReplaceBar(bonusSlider, bonusSuccessSprite);
        bonusRate += currentEvent.ScoreBonusSetting.GetBuildingBonusRate(currentRank, building.BuildingType, gameTime);
        SoundManager.PlayCommonSE(SEClips.EventScoreGetSE);
        SoundManager.PlayCommonSE(SEClips.EventScoreGetJingle);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (field != null)
            LogService.LogWarning($"The score gauge was destroyed before Clear was called. Score: {damageScore}. Score with the bonus: {Value}. Bonus: {bonusRate} percent, as a factor: {(bonusRate / FixedPoint.Create(100)).ToFloat()}");
        Clear();
    }

    private static void ReplaceBar(ProgressBar slider, SpriteWidget sprite)
    {
        if (slider.Bar.Exists())
            slider.Bar.Enabled = false;
        sprite.Enabled = true;
        slider.Bar = sprite;
    }

    private void OnUpdateDamageScore(int total) => damageScore = total;

    private void OnAssault()
    {
        field!.OnAssaultSecondObservers -= OnAssault;
        needUpdateBonusGauge = true;
    }

    /// <summary>
    /// Shows how much of the bonus is left: all of it until <see cref="bonusConstantTime"/>, then less and less until <see cref="bonusLimitTime"/>.
    /// </summary>
    /// <param name="time">Current frame of the battle.</param>
    private void UpdateBonusGauge(int time)
    {
        if (time <= bonusConstantTime)
            return;
        if (time <= bonusLimitTime)
        {
            bonusSlider.Value = 1 - (float)(time - bonusConstantTime) / (bonusLimitTime - bonusConstantTime);
            return;
        }
        needUpdateBonusGauge = false;
        bonusSlider.Value = 0;
        bonusSliderThumb.Color = UIUtils.DISABLED_COLOR;
    }

    private void ShowScore()
    {
        var score = (long)processingDamageScore;
        scoreLabel.Text = UIUtils.ToAmount(score);
        if (gradeInfo == null)
            return;
        var (grade, threshold) = gradeInfo.GetCurrentGradeThresholdInfo(score);
        if (lastNumber != (int)grade)
            ShowGrade(grade);
        var next = gradeInfo.GetNextGradeThreshold(score);
        var progress = next > threshold ? (float)(score - threshold) / (next - threshold) : 1;
        // At the lowest grade there is no previous one, so the background shows the progress.
        (backgroundSlider.Value, foregroundSlider.Value) = grade == ScoreEventGrade.D ? (progress, 0f) : (1f, progress);
    }

    private void ShowGrade(ScoreEventGrade grade)
    {
        lastNumber = (int)grade;
        foreach (var sprite in gaugeSprites)
            sprite.Enabled = false;
        if (grade == ScoreEventGrade.D)
            AssignSprite(backgroundSlider, 0, 0);
        else
        {
            AssignSprite(backgroundSlider, lastNumber - 1, 0);
            AssignSprite(foregroundSlider, lastNumber, 1);
        }
        gradeIconSprite.SpriteName = UIUtils.ToGaugeIconSpriteName(grade);
    }

    private void AssignSprite(ProgressBar slider, int gradeNumber, int depthOffset)
    {
        var index = gradeNumber % gaugeSprites.Length;
        gaugeSprites[index].Depth = gaugeSpritesDepth![index] + depthOffset;
        gaugeSprites[index].Enabled = true;
        slider.Bar = gaugeSprites[index];
    }
}
