using Tovari.Engine;

namespace Tovari;

/// <summary>Animates a label from one whole number to another.</summary>
public class VKUITextAnimation : Tween
{
    private Label? label;
    private string extension = "";

    public enum Mode
    {
        NORMAL,

        /// <summary>The number is the duration of a battle in seconds.</summary>
        TIME,
    }

    public Mode mode { get; set; }

    public long from { get; set; }

    public long to { get; set; } = 1;

    /// <summary>The number on the label.</summary>
    public long Value { get; private set; }

    /// <param name="extension">Text after the number.</param>
    public static VKUITextAnimation Begin(
        Label label, float duration, long from, long to, string extension = "", bool ignoreTimeScale = false, Mode mode = Mode.NORMAL)
    {
        var tween = label.SceneObject.GetOrAddComponent<VKUITextAnimation>();
        tween.Initialize(label, duration, from, to, extension, ignoreTimeScale, mode);
        return tween;
    }

    public void SetCurrentValueToStart()
    {
        SetValue(from);
        Enabled = false;
    }

    /// <summary>Shows the final number and raises <see cref="Tween.Finished"/>.</summary>
    public void SetCurrentValueToEnd() => Finish();

    protected void Initialize(Label label, float duration, long from, long to, string extension, bool ignoreTimeScale, Mode mode)
    {
        (this.label, this.from, this.to, this.extension, this.mode) = (label, from, to, extension ?? "", mode);
        Restart(duration);
        IgnoreTimeScale = ignoreTimeScale;
        if (from == to)
            SetCurrentValueToEnd();
        else if (Enabled)
            SetValue(from);
    }

    // Calculated with double and long, because float would lose the last digits of large amounts.
    protected override void Apply(float easedFactor) => SetValue(easedFactor >= 1 ? to : from + (long)((to - from) * (double)easedFactor));

    protected virtual void SetValue(long value)
    {
        Value = value;
        if (!label.Exists())
            label = SceneObject.GetComponent<Label>();
        if (label.Exists())
            label.Text = (mode == Mode.TIME ? UIUtils.ToBattleTimeString((int)value) : UIUtils.ToAmount(value)) + extension;
    }
}

/// <summary>Animates a label from one whole number to another, together with a progress bar.</summary>
public class VKUITextAndGaugeAnimation : VKUITextAnimation
{
    private ProgressBar? slider;
    private int max = 1;

    public static VKUITextAndGaugeAnimation Begin(
        ProgressBar slider, Label label, float duration, int max, int from, int to, bool ignoreTimeScale = false, Mode mode = Mode.NORMAL)
    {
        var tween = label.SceneObject.GetOrAddComponent<VKUITextAndGaugeAnimation>();
        (tween.slider, tween.max) = (slider, max);
        tween.Initialize(label, duration, Math.Clamp(from, 0, max), Math.Clamp(to, 0, max), "", ignoreTimeScale, mode);
        return tween;
    }

    protected override void SetValue(long value)
    {
        if (!slider.Exists())
            slider = SceneObject.GetComponent<ProgressBar>();
        if (slider.Exists())
            slider.Value = (float)value / max;
        base.SetValue(value);
    }
}
