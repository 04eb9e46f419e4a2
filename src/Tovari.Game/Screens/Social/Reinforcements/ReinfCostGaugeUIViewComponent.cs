/*
 * Draws a used amount against a limit as bar and text, and keeps both numbers for callers that
 * compute free space.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how full a reinforcement castle is.</summary>
public class ReinfCostGaugeUIViewComponent : Component
{
    [TemplateField] private ProgressBar slider;
    [TemplateField] private Label label;

    public int Value { get; private set; }

    public int Max { get; private set; }

    public void UpdateGauge(int value, int max)
    {
        (Value, Max) = (value, max);
        // 30 of 40 gives 0.75; a max of 0 gives an empty bar without dividing.
        slider.Value = max > 0 ? (float)value / max : 0;
        label.Text = $"{value}/{max}";
    }
}
