/*
 * Builds the scrolling grid of items in two passes, spread over several frames. The first pass
 * adds a placeholder for each entry and lays out the grid; the second puts the content into the
 * placeholders and fills it. An optional null entry at the front stands for choosing nothing.
 */
using System.Collections;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Lists the items of the box, all on one page.</summary>
public class ItemBoxSubview : InventoryBoxSubview<Item>
{
    /// <summary>The largest amount that the item box displays.</summary>
    public const int DISPLAY_COUNT_MAX = 99999;

    public ItemBoxSubview(InventoryBoxSettings settings) : base(settings)
    {
        labelFunc.AddRange(settings.DefaultLabelFuncList);
        // The null goes to index 0, so the first item then has index 1. Code that looks up an
        // entry by its index must expect null.
        if (AllowEmpty)
            InventoryBoxElements.Insert(0, null);
    }

    private Grid ItemGrid => ContentObject!.GetComponentInChildren<Grid>(includeInactive: true)!;

    protected override IEnumerator GenerateElementsCoroutine()
    {
        yield return null;
        using (Loader.StartLoad())
        {
            yield return null;
            var placeholder = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.ITEM_BOX_MATERIAL_SCROLL_ITEM);
            for (var i = 0; i < InventoryBoxElements.Count; i++)
            {
                var item = CreateScrollElement(i, SUB_ELEMENT_NAME, placeholder);
                item.Name = SUB_ELEMENT_NAME;
                AddChild(item, isExecuteSort: false);
            }
        }
        ResetPosition();
        SortPosition();
        var square = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.ITEM_BOX_MATERIAL_SCROLL_ITEM_DELAY);
        for (var i = 0; i < InventoryBoxElements.Count; i++)
        {
            Scene.Instantiate(square, ObjectList[i].Transform).SetLayerRecursively(0);
            SetElement(ObjectList[i], i);
            // Spreads the work over frames by pausing after every CREATE_ELEMENT_STEP entries.
            if ((i + 1) % CREATE_ELEMENT_STEP == 0)
                yield return null;
        }
        OnGenerated();
    }

    protected override IEnumerator UpdateIsActiveByCameraScrollCoroutine()
    {
        yield return null;
        var (min, max) = ViewCamera!.View;
        // Rounds the number of columns up: 7 entries in 3 rows give (7 - 1) / 3 + 1 = 3 columns, 6
        // entries give 2. The flag is set only if the columns together are wider than the camera's
        // view.
        isActiveByCameraScroll = max.X - min.X < ItemGrid.CellWidth * ((InventoryBoxElements.Count - 1) / ItemGrid.Rows + 1);
        SetDragTarget();
    }
}
