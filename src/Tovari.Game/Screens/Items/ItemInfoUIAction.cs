/*
 * Shows the name, description and picture of one item in a popup that its OK button closes; the
 * action passes the item to the view after creating it.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

public class ItemInfoUIAction : GUISharedViewAction<ItemInfoUIView>
{
    private readonly Item item;

    public ItemInfoUIAction(Item item)
    {
        (this.item, View.WindowTitle) = (item, item.DisplayName);
        OnClick("OkButton", View.Close);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Must follow Create, because UpdateInfo needs RootObject to exist.
        View.UpdateInfo(item);
    }
}

public class ItemInfoUIView : GUIPopupView
{
    public ItemInfoUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.MATERIAL_DETAIL);
        SetOkButton();
    }

    public void UpdateInfo(Item item)
    {
        UpdateProperty(Text("DescriptionLabel", item.Flavor));
        RootObject!.GetComponentInChildren<SquareCardComponent>()?.SetItem(item.CategoryType, item.TypeId, item.Number);
    }
}
