namespace Tovari;

/// <summary>Shows details of a building in the shop, and lets the player place it.</summary>
public class BuildingShopItemDetailsUIAction : GUISharedViewAction<BuildingShopItemDetailsUIView>
{
    private readonly MapElementMaster mapElement;

    public BuildingShopItemDetailsUIAction(MapElementMaster master)
    {
        mapElement = master;
        View.UpdateInfo(master, Player.Field);
        Properties.Add(Button("BuyItemButton", OnClicked, !Player.Field.IsMaxPurchases(master)));
    }

    private void OnClicked()
    {
        View.Close();
        // Closes the shop, too.
        GUIStackableView.CloseAllWindows();
        BuildingShop.StartPlacing(mapElement);
    }
}

public class BuildingShopItemDetailsUIView : GUISinglePopupView
{
    public BuildingShopItemDetailsUIView() => TemplatePathList.Add(GUITemplatePaths.BUILDING_SHOP_ITEM_DETAILS);

    public void UpdateInfo(MapElementMaster master, Field field)
    {
        WindowTitle = UIUtils.GetElementDisplayName(master);
        var (type, price) = MapElementExtensions.GetPrice(master, field);
        var isMax = field.IsMaxPurchases(master);
        Properties.Add(Picture("BuildingTexture", BuildingThumbnail.Load(master)));
        // Starts a new line after each sentence, so that none is broken across two lines.
        Properties.Add(Text("DescriptionLabel", (master.Flavor ?? "").Replace("。", "。\n").TrimEnd()));
        Properties.Add(Text("TimeLabel", UIUtils.RemainingTime(MapElementExtensions.GetTotalBuildTime(master))));
        Properties.Add(Text("RemedyLabel", isMax ? BuildingShop.GetUnlockHint(field, master) : ""));
        // Statues are presents, so placing them costs nothing.
        var isFree = MapElementExtensions.CalculateMapType(master) == MapType.Decoration;
        Properties.Add(Text("BuyLabel", isMax ? "配置できません" : isFree ? "配置する" : UIUtils.ToAmount(price)));
        Properties.Add(Picture("CostTypeSprite", UIUtils.ResourceTypeToSpriteName(type), !isMax && !isFree));
    }
}
