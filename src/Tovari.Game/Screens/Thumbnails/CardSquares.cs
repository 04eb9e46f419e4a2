namespace Tovari;

/// <summary>Shows pictures of the cards that a popup refers to.</summary>
internal static class CardSquares
{
    /// <summary>Adds the cards to the grid in the view's template.</summary>
    public static void AddToGrid(GUIViewNGUI view, IEnumerable<Card> cards)
    {
        var (placeholder, square) = (GUIView.LoadTemplateByOption(GUITemplatePaths.CARD_SCROLL_ITEM), GUIView.LoadTemplateByOption(GUITemplatePaths.CARD_SCROLL_ITEM_DEALY));
        var grid = view.RootObject!.GetComponentInChildren<UISortedGrid>(includeInactive: true)!;
        foreach (var card in cards)
        {
            var item = view.AddChild(view.AddChild(grid.SceneObject, placeholder), square);
            item.GetComponentInChildren<SquareCardComponent>(includeInactive: true)!
                .SetCardBoxElement(card, null, "", isCheckProtected: false, Player.Instance!.IsCardNew(card), "");
        }
        grid.Reposition();
    }
}
