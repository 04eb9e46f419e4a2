using Tovari.Engine;

namespace Tovari;

/// <summary>The number that a chosen item of the card box carries.</summary>
public class SelectionLabelComponent : Component
{
    public int Number { get; set; }

    public ICardBoxElement? CardBoxElement { get; set; }
}
