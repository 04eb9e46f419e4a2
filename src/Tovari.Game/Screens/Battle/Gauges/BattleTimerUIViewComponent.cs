using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the remaining time of the battle. In the last 29 seconds, the text is red and the music faster.</summary>
public class BattleTimerUIViewComponent : Component
{
    /// <summary>29.5 seconds, at 50 frames per second.</summary>
    private const int FinalPhaseFrames = 1475;

    /// <summary>Just below 61 seconds. Longer times are shown in minutes and seconds.</summary>
    private const int MaxFramesShownAsSeconds = 3049;

    /// <summary>Just above 150 minutes. Only battles without a time limit have more frames left.</summary>
    private const int MaxFramesShownAsMinutes = 450049;

    [TemplateField] private Label? remainingTimeLabel;

    private BattleStatus? battleStatus;
    private bool isFinalPhase;

    internal static string FormatRemainingTime(int framesLeft) => framesLeft switch
    {
        < 1 => "時間切れ",
        <= MaxFramesShownAsSeconds => $"{framesLeft / Scheduler.FIXED_FPS:00}秒",
        <= MaxFramesShownAsMinutes => $"{framesLeft / (60 * Scheduler.FIXED_FPS)}分 {framesLeft / Scheduler.FIXED_FPS % 60:00}秒",
        _ => "∞",
    };

    protected override void OnEnable()
    {
        if (GameEnvironment.GetFieldComponent()?.Field.BattlePlayer is not { } battlePlayer)
            return;
        battleStatus = battlePlayer.BattleStatus;
        battleStatus.TimeChangeObservers += OnInterval;
        OnInterval();
    }

    protected override void OnDisable()
    {
        if (battleStatus != null)
            battleStatus.TimeChangeObservers -= OnInterval;
    }

    private void OnInterval()
    {
        if (!remainingTimeLabel.Exists())
            return;
        var framesLeft = battleStatus!.FramesLeft;
        if (framesLeft <= FinalPhaseFrames)
            StartFinalPhase();
        remainingTimeLabel.Text = FormatRemainingTime(framesLeft);
    }

    private void StartFinalPhase()
    {
        if (isFinalPhase)
            return;
        isFinalPhase = true;
        remainingTimeLabel!.Color = new Color(1, 0.35f, 0.3f);
        SoundManager.PlayBGM(BGMClips.BattleHurry, SoundScene.BATTLE);
    }
}
