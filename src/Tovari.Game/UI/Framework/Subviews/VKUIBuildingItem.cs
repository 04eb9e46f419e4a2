using Tovari.Engine;

namespace Tovari;

/// <summary>An item of the building shop that counts how many there are.</summary>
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
