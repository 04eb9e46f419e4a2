using Tovari.Engine;

namespace Tovari;

/// <summary>Counts trophies or league points up or down.</summary>
public class TrophyLabelUIViewComponent : Component
{
    [TemplateField] private Label valueLabel;
    [TemplateField] private Label addValueLabel;

    /// <summary>The plus sign before a gain. Hidden for losses, whose text begins with a minus sign.</summary>
    [TemplateField] private Label plus;

    private VKUITextAnimation? comp;
    private float duration;
    private int from;
    private int to;

    public bool IsFinised => comp is { Enabled: false } || !SceneObject.ActiveSelf;

    public void Initialize(int maxAmount, int fromAmount, int getAmount, float duration)
    {
        // A player can't lose more than he has.
        getAmount = Math.Max(getAmount, -fromAmount);
        (from, this.duration) = (fromAmount, duration);
        to = (int)Math.Clamp((long)fromAmount + getAmount, 0, maxAmount);
        plus.SceneObject.SetActive(getAmount >= 0);
        (valueLabel.Text, addValueLabel.Text) = (UIUtils.ToAmount(from), UIUtils.ToAmount(getAmount));
    }

    public void StartAnimation()
    {
        if (SceneObject.ActiveSelf)
            comp = VKUITextAnimation.Begin(valueLabel, duration, from, to);
    }

    public void Skip() => comp?.SetCurrentValueToEnd();
}
