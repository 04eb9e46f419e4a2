using Tovari.Engine;

namespace Tovari;

/// <summary>An item of the building shop that shows how many of the building exist.</summary>
public class VKUIBuildingItem : UniqueMonoBehaviour
{
    [TemplateField] private Label? countLabel;

    public string? Text
    {
        get => countLabel?.Text;
        set
        {
            if (countLabel.Exists())
                countLabel.Text = value;
        }
    }
}

public class GUIBuildingItemViewInfo : GUIViewInfo
{
    public string? CountText { get; set; }
}
