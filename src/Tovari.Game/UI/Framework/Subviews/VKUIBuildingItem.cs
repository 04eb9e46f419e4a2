using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the text of a <see cref="GUIBuildingItemViewInfo"/>. No template uses this component at the moment.</summary>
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
