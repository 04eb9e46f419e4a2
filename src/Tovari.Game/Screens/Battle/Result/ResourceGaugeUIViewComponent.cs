using Tovari.Engine;

namespace Tovari;

/// <summary>Animates the loot of a resource, which is added to the amount that the player had.</summary>
public class ResourceGaugeUIViewComponent : Component
{
    [TemplateField] private ProgressBar slider;
    [TemplateField] private Label valueLabel;
    [TemplateField] private Label? maxValueLabel;
    [TemplateField] private Label addValueLabel;
    [TemplateField] private Label? bonusLabel;

    private VKUITextAndGaugeAnimation? comp;
    private float duration;
    private int maxAmount;
    private int from;
    private int to;

    /// <summary>Whether the animation has ended. Always true if the player has no storage for the resource.</summary>
    public bool IsFinised => maxAmount < 1 || comp is { Enabled: false };

    /// <param name="bonusAmount">The bonus for the player's rank.</param>
    public void Initialize(int maxAmount, int fromAmount, int getAmount, int bonusAmount, float duration)
    {
        (this.maxAmount, this.duration, from) = (maxAmount, duration, fromAmount);
        to = (int)Math.Clamp((long)fromAmount + getAmount, 0, Math.Max(maxAmount, 0));
        if (maxValueLabel.Exists())
            maxValueLabel.Text = UIUtils.ToAmount(maxAmount);
        // If the storages have no room for all of the loot, shows only the part that fits, and a notice, because the excess is lost.
        addValueLabel.Text = to - from < getAmount ? UIUtils.ToAmount(to - from) + " 蔵がいっぱい" : UIUtils.ToAmount(getAmount);
        if (bonusLabel.Exists())
        {
            bonusLabel.Text = "+" + UIUtils.ToAmount(bonusAmount);
            bonusLabel.SceneObject.SetActive(bonusAmount > 0);
        }
        valueLabel.Text = UIUtils.ToAmount(from);
        slider.Value = maxAmount < 1 ? 0 : (float)from / maxAmount;
    }

    public void StartAnimation()
    {
        if (maxAmount > 0)
            comp = VKUITextAndGaugeAnimation.Begin(slider, valueLabel, duration, maxAmount, from, to);
    }

    public void Skip() => comp?.SetCurrentValueToEnd();
}
