using Tovari.Engine;

namespace Tovari;

/// <summary>An item of the building shop that counts how many there are.</summary>
public class VKUIBuildingItem : UniqueMonoBehaviour
{
    public Label? countLabel;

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

/// <summary>The number that a chosen item of the card box carries.</summary>
public class SelectionLabelComponent : Component
{
    public int Number { get; set; }

    public ICardBoxElement? CardBoxElement { get; set; }
}
