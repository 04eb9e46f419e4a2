using Tovari.Engine;

namespace Tovari;

/// <summary>The mark on the icon of a selected element.</summary>
public class SelectionLabelComponent : Component
{
    public int Number { get; set; }

    public ICardBoxElement? CardBoxElement { get; set; }
}
