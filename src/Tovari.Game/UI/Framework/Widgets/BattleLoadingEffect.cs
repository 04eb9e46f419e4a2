using Tovari.Engine;

namespace Tovari;

/// <summary>The loading screen. It fades in, shows the name of the game and a loading text, and fades out.</summary>
public class BattleLoadingEffect : Component, ILoadingIndicator
{
    public const float FADE_SPAN = 0.66f;

    /// <summary>Time in which the loading text goes from no dots to three, in seconds. Then it starts again.</summary>
    public const float LABEL_UPDATE_SPAN_TOTAL = 2.4f;

    /// <summary>The logo fades in five times as fast as the loading screen, in the last fifth of its fade-in.</summary>
    private const float LOGO_DISPLAY_MULT = 5;

    /// <summary>Alpha of the loading screen above which the logo is visible.</summary>
    private const float LOGO_DISPLAY_INV = 0.8f;

    /// <summary>Below this alpha, a loading screen that is fading out no longer blocks touches.</summary>
    private const float MIN_BLOCKING_ALPHA = 0.5f;

    private static readonly string[] LoadLabels = ["読み込み中", "読み込み中.", "読み込み中..", "読み込み中..."];

    [TemplateField] private Widget? backgroundSprite;
    [TemplateField] private Widget? titleLogoSprite;
    [TemplateField] private Label? loadingLabel;

    private bool visible;
    private bool isFading;
    private bool isFadeIn = true;
    private float fadeTime;
    private float labelAnimationTime;
    private float curAlpha;

    public event Action OnPostChangeActive = static () => { };

    public bool IsActive => SceneObject.ActiveInHierarchy;

    /// <summary>Whether the loading screen hides everything behind it.</summary>
    public bool IsOpaque => IsActive && curAlpha == 1;

    /// <summary>Whether no fade is running.</summary>
    public bool IsReady => !isFading;

    /// <summary>Fades the loading screen in or out, depending on whether it is needed now.</summary>
    public void FixActive(bool isEnabledBattleLoading)
    {
        var isNeeded = isEnabledBattleLoading && Loader.IsIndicatorNeeded;
        if (isNeeded != visible)
            SetActive(isNeeded, isImmediate: false);
    }

    /// <summary>Shows or hides the loading screen, immediately or with a fade. A fade starts from the current alpha.</summary>
    public void SetActive(bool isActive, bool isImmediate)
    {
        visible = isActive;
        isActive &= !Loader.IsDisableLoader;
        isFading = !isImmediate;
        isFadeIn = isActive;
        fadeTime = isImmediate ? 0 : (isActive ? curAlpha : 1 - curAlpha) * FADE_SPAN;
        if (isImmediate)
            SetAlpha(isActive ? 1 : 0);
        else
            SetLabelVisible(false);
        Activate(isActive || !isImmediate);
    }

    protected override void OnCreate()
    {
        SetAlpha(0);
        SetLabelVisible(false);
    }

    /// <summary>
    /// Uses real time, so that a fade continues while the game is paused. Otherwise a change of the game mode, which waits for the fade, would never
    /// end.
    /// </summary>
    protected override void OnUpdate()
    {
        var seconds = Time.ClampedRealDelta;
        if (isFading)
            UpdateFade(seconds);
        else if (loadingLabel is { IsEnabledInScene: true })
            AnimateLabel(seconds);
    }

    private void UpdateFade(float seconds)
    {
        fadeTime += seconds;
        var progress = Math.Clamp(fadeTime / FADE_SPAN, 0, 1);
        SetAlpha(isFadeIn ? progress : 1 - progress);
        if (fadeTime < FADE_SPAN)
            return;
        isFading = false;
        if (!isFadeIn)
            Activate(false);
    }

    private void AnimateLabel(float seconds)
    {
        labelAnimationTime = (labelAnimationTime + seconds) % LABEL_UPDATE_SPAN_TOTAL;
        loadingLabel!.Text = LoadLabels[(int)(labelAnimationTime / LABEL_UPDATE_SPAN_TOTAL * LoadLabels.Length)];
        // Invisible at first, because the text would only flash up during short loads. Max keeps it visible when the cycle starts again.
        loadingLabel.Alpha = MathF.Max(loadingLabel.Alpha, LoadingEffect.GetAlpha(labelAnimationTime));
    }

    private void SetAlpha(float value)
    {
        curAlpha = value;
        if (titleLogoSprite.Exists())
            titleLogoSprite.Alpha = value <= LOGO_DISPLAY_INV ? 0 : InterpolateUtils.SmoothStepBase((value - LOGO_DISPLAY_INV) * LOGO_DISPLAY_MULT);
        if (backgroundSprite.Exists())
        {
            backgroundSprite.Alpha = InterpolateUtils.SmoothStepBase(value);
            if (backgroundSprite.SceneObject.GetComponent<BoxCollider>() is { } collider)
                collider.Enabled = isFadeIn || value > MIN_BLOCKING_ALPHA;
        }
        if (value == 1)
            SetLabelVisible(true);
    }

    private void SetLabelVisible(bool isShown)
    {
        labelAnimationTime = 0;
        if (!loadingLabel.Exists())
            return;
        loadingLabel.Text = LoadLabels[0];
        loadingLabel.Alpha = 0;
        loadingLabel.Enabled = isShown;
    }

    private void Activate(bool isActive)
    {
        SceneObject.SetActive(isActive);
        OnPostChangeActive();
    }
}
