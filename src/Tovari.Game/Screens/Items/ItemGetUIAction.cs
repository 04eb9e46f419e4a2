/*
 * Builds a small dialog that names a received resource and its amount. ItemInfo.Create turns the
 * type and number into texts and an icon name, which the action puts into the dialog's properties.
 */
namespace Tovari;

/// <summary>Informs the player about a resource that he has received.</summary>
public class ItemGetUIAction : GUISharedViewAction<ItemGetUIView>
{
    public ItemGetUIAction(ResourceType type, int num)
    {
        var info = ItemGetUIView.ItemInfo.Create(type, num);
        OnClick("OkButton", View.Close);
        // The amount already contains its unit, so the sentence adds none: 500 gold reads ￥500,
        // 500 milk 500L.
        Properties.Add(Text("ItemLabel", $"「{info.name}」を{info.num}獲得しました。"));
        Properties.Add(new GUIViewInfo { Name = "ItemIcon", SpriteName = info.spriteName });
    }
}

public class ItemGetUIView : GUISinglePopupView
{
    public ItemGetUIView()
    {
        WindowTitle = "お知らせ";
        TemplatePathList.Add(GUITemplatePaths.ITEM_GET_DIALOG);
    }

    public readonly record struct ItemInfo(string name, string num, string spriteName)
    {
        /// <summary>
        /// A resource needs its own case here to be shown; other types give empty texts, not an
        /// exception.
        /// </summary>
        public static ItemInfo Create(ResourceType type, int num) => type switch
        {
            ResourceType.Gold => new(UIStrings.Get("MONEY"), "￥" + num, "icon_gold"),
            ResourceType.Wheat => new(UIStrings.Get("WHEAT"), num.ToString(), "icon_wheat"),
            ResourceType.Gems => new(NameUtils.GetDisplayName(type), num + "個", "icon_stone"),
            ResourceType.Milk => new(UIStrings.Get("MILK"), num + "L", "icon_milk"),
            _ => new("", "", ""),
        };
    }
}
