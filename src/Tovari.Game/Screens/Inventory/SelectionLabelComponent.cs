using Tovari.Engine;

namespace Tovari;

/// <summary>The mark with the number of a selected element.</summary>
public class SelectionLabelComponent : Component
{
    public int Number { get; set; }

    public ICardBoxElement? CardBoxElement { get; set; }
}
