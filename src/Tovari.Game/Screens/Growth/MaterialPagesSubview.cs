/*
 * Splits a list of required materials into pages and builds one grid per page, with the bubbles
 * below following the current page. GenerateElements creates the pages and calls AddMaterial for
 * each entry. The subclass decides through CountOwned, SetMaterial and SetUpButton what is
 * counted, drawn and tapped, so the paging doesn't depend on the kind of material.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows required materials in pages, with the owned and the required amount of each material.</summary>
public abstract class MaterialPagesSubview<T>(GUIViewNGUI view, SceneObject? contentObject, IEnumerable<KeyValuePair<T, int>> needElements)
    : GUIScrollSubviewPerPage(view, contentObject)
{
    private const int GRID_ELEMENT_COUNT = 6;

    protected override void GenerateElements()
    {
        // 13 materials give pages of 6, 6 and 1; an empty list gives no page.
        var pages = needElements.Chunk(GRID_ELEMENT_COUNT).ToList();
        for (var i = 0; i < pages.Count; i++)
        {
            var page = View.AddChild(ContentObject, SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.BATTLE_TEAM_CARD_GRID));
            var element = page.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            AddChild(element);
            var grid = page.GetComponentInChildren<UISortedGrid>()!;
            foreach (var (type, need) in pages[i])
                AddMaterial(grid, type, need);
            // Lays out the grid once all items of the page are in it.
            grid.Reposition();
        }
        var bubbles = View.RootObject!.GetComponentInChildren<BubbleScrollBarComponent>();
        ViewUpdateEvent += ShowPage;
        // Sets the bubbles for the first page, before any event has reported one.
        ShowPage(0);

        // With one page or none, passes 0 as the number of bubbles, since there is nothing to
        // scroll to.
        void ShowPage(int page) => bubbles?.UpdateBubbleSprites(pages.Count > 1 ? pages.Count : 0, page, false);
    }

    /// <summary>Shows the material with the owned and the required amount.</summary>
    protected abstract void SetMaterial(SquareCardComponent square, T type, int have, int need);

    protected abstract int CountOwned(T type);

    /// <summary>Adds a handler for taps on the material, or disables its button.</summary>
    protected abstract void SetUpButton(VKUIButtonComponent button, T type);

    private void AddMaterial(UISortedGrid grid, T type, int need)
    {
        var item = View.AddChild(grid.SceneObject, SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.MATERIAL_SELECT_ITEM));
        var have = CountOwned(type);
        var square = item.GetComponentInChildren<SquareCardComponent>()!;
        SetMaterial(square, type, have, need);
        // Owning exactly the required amount is enough: 5 of 5 is white, 4 of 5 crimson.
        square.SetLabelColor(have < need ? UIUtils.LABEL_CRIMSON_COLOR : UIUtils.LABEL_WHITE_COLOR);
        square.SetLabelOutlineColor(have < need ? UIUtils.LABEL_CRIMSON_OUTLINE_COLOR : UIUtils.LABEL_WHITE_OUTLINE_COLOR);
        SetUpButton(item.GetComponentInChildren<VKUIButtonComponent>()!, type);
    }
}
