using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The panel next to the cards, with information about the selected ones. Tasks with such a panel, for example selling, have their own subclass and
/// template.
/// </summary>
public abstract class CardBoxInfoMenuSubview : UniqueMonoBehaviour
{
    public const int SIDE_MENU_WIDTH = 400;
    public const int SIDE_MENU_MARGIN = 0;

    /// <summary>Implemented by the panels of tasks that select cards as material for another card.</summary>
    public interface IBaseCard
    {
        Card? BaseCard { get; set; }
    }

    public abstract void Initialize(List<Card> selectedCards);

    public abstract void UpdateSubview(List<Card> selectedCards);

    /// <summary>Reduces the area of the cards by the width of this panel.</summary>
    internal void ShrinkCardArea(SceneObject window)
    {
        var cards = window.FindInChildren("Cards")!;
        var background = cards.GetComponent<Widget>()!;
        background.Size = background.Size with { X = background.Size.X - SIDE_MENU_WIDTH - SIDE_MENU_MARGIN };
        cards.Transform.LocalPosition = cards.Transform.LocalPosition with { X = cards.Transform.LocalPosition.X - (SIDE_MENU_WIDTH + SIDE_MENU_MARGIN) / 2f };
    }
}
