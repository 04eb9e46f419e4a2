using Tovari.Engine;

namespace Tovari;

/// <summary>Shows an amount of one resource, how much of it there could be, and how full that is. Each of the three may be missing.</summary>
public abstract class ResourceCounterComponent : Component
{
    [TemplateField] public ResourceType type;
    [TemplateField] public Label? label;
    [TemplateField] private Label? maxLabel;

    /// <summary>The bar of the object itself unless the template says otherwise.</summary>
    [TemplateField] public ProgressBar? slider;

    /// <summary>Writes the sign of the resource before its amount, in fonts that have one.</summary>
    [TemplateField] private bool displayResourceSpriteInLabel;

    /// <summary>What is counted.</summary>
    protected abstract BaseResource? Resource { get; }

    /// <summary>Takes it from what is counted, which may be the player's own.</summary>
    public void SubtractWheatResource(int x) => Resource?.Subtract(x, ResourceChangeReason.UNKNOWN, "", "");

    protected override void OnCreate()
    {
        if (!slider.Exists())
            slider = SceneObject.GetComponent<ProgressBar>();
    }

    protected void Show(string amount, int capacity, float rate)
    {
        if (slider.Exists())
            slider.Value = rate;
        if (label.Exists())
            label.Text = displayResourceSpriteInLabel ? UIUtils.ResourceTypeToFontType(type) + amount : amount;
        if (maxLabel.Exists())
            maxLabel.Text = UIUtils.ToAmount(capacity);
    }
}
