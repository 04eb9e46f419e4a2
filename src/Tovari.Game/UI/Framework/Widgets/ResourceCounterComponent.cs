using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the amount of a resource, its capacity, and a bar for the ratio. The template can omit any of these.</summary>
public abstract class ResourceCounterComponent : Component
{
    [TemplateField] public ResourceType type;
    [TemplateField] public Label? label;
    [TemplateField] private Label? maxLabel;

    /// <summary>The bar. By default the one on the component's own object.</summary>
    [TemplateField] public ProgressBar? slider;

    /// <summary>Whether to put the symbol of the resource before the amount, for fonts that contain it.</summary>
    [TemplateField] private bool displayResourceSpriteInLabel;

    protected abstract BaseResource? Resource { get; }

    /// <summary>Subtracts an amount from <see cref="Resource"/>, even if it isn't wheat.</summary>
    public void SubtractWheatResource(int x) => Resource?.Subtract(x, ResourceChangeReason.UNKNOWN);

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
