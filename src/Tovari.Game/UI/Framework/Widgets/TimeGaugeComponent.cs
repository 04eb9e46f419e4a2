/*
 * Drives a bar and a label, either assigned in the template or found by child name. Every update
 * repeats that lookup first, so callers needn't wait for OnStart.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the progress of something that takes time: a bar and a label with the remaining time.</summary>
public class TimeGaugeComponent : Component
{
    [TemplateField] private ProgressBar? sliderComp;
    [TemplateField] private Label? labelComp;

    /// <summary>
    /// Searches only for missing parts, and also among inactive children, because
    /// SetSetActiveGauge(false) may have hidden them.
    /// </summary>
    public void InitializeComponent()
    {
        if (!sliderComp.Exists())
            sliderComp = this.GetComponentInNamedChild<ProgressBar>("TimeProgressBar", includeInactive: true);
        if (!labelComp.Exists())
            labelComp = this.GetComponentInNamedChild<Label>("TimeLabel", includeInactive: true);
    }

    /// <summary>
    /// Empties the bar but, unlike UpdateGauge, doesn't activate a hidden gauge.
    /// </summary>
    public void InitializeGauge(string text) => SetGauge(0, text);

    /// <param name="currentTimeSpan">Remaining time.</param>
    public void UpdateGauge(TimeSpan currentTimeSpan, TimeSpan maxTimeSpan)
    {
        SetSetActiveGauge(true);
        // The bar fills as time runs out: 15 of 60 seconds left gives 1 - 15/60 = 0.75.
        SetGauge((float)(1 - currentTimeSpan.TotalSeconds / maxTimeSpan.TotalSeconds), UIUtils.RemainingTimeLabel(currentTimeSpan, true));
    }

    public void SetSetActiveGauge(bool enable)
    {
        InitializeComponent();
        sliderComp?.SceneObject.SetActive(enable);
        labelComp?.SceneObject.SetActive(enable);
    }

    public void SetGauge(float rate, string text)
    {
        InitializeComponent();
        if (sliderComp != null)
            sliderComp.Value = rate;
        if (labelComp != null)
            labelComp.Text = text;
    }

    protected override void OnStart() => InitializeComponent();
}
