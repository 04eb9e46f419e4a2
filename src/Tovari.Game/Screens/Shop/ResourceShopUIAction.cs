/*
 * Runs the resource shop window, from the list of offers to the purchase. The view creates the
 * subview with the rows, and OnClicked turns a row's index back into an offer.
 * ResourceBuyConfirmUIAction then asks the player, and its OK button calls Buy, which checks the
 * gems and sends the command. The item shop uses the same confirmation dialog.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Sells resources, which cost gems.</summary>
public class ResourceShopUIAction : GUISharedViewAction<ResourceShopUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        UpdateProperties([new GUIControllerInfo { Name = ResourceShopItemSelectorSubview.ElementName, ClickEvent = OnClicked }]);
    }

    private void OnClicked(VKUIElementComponent element)
    {
        var item = ResourceShopItemManager.Items[element.SceneObject.GetComponentInParent<VKUIDragPanelContentComponent>(includeInactive: true)!.Index];
        // Greyed-out rows still react to clicks, so the refusal is explained here instead of
        // opening the confirmation.
        if (!item.CanPurchase(Player))
        {
            MessageBoxUIAction.CreatePopup("これ以上購入できません。", "収容量が足りません。");
            return;
        }
        var name = UIUtils.GetDisplayResourceType(item.Type);
        new ResourceBuyConfirmUIAction(
            name + "の購入", name, UIUtils.ToAmount(item.GetAddAmount(Player)), UIUtils.ToAmount(item.GetPrice(Player)),
            UIUtils.ResourceTypeToSpriteName(item.Type), () => Buy(item, element.Transform.Position)).Perform(element.SceneObject);
    }

    /// <summary>
    /// The lambda reads the button's position when the player confirms, just before this method
    /// closes the view. The picture animation can therefore start from there although the window is
    /// closed by then.
    /// </summary>
    private void Buy(ResourceShopItemInfo item, Vector3 buttonPosition)
    {
        View.Close();
        // Computes the price again instead of reusing the confirmation's text, since it depends on
        // the player's current state.
        if (!Player.Resources.Gems!.CanAfford(item.GetPrice(Player)))
        {
            new NotEnoughGemsUIAction(0, null).Perform();
            return;
        }
        GameLogicComponent.ExecutePlayerCommand(new BuyResourceFromShopCommand { ShopItemId = item.ShopItemId });
        SoundManager.PlayCommonSE(SEClips.AcceptPrize);
        // Converts the percentage to a fraction: a Ratio of 50 gives 0.5.
        CollectedPictureComponent.ShowFromUI(buttonPosition, item.Type, item.Ratio / 100f);
        new NotificationLabelUIAction("資源を購入しました！", Color.White).Perform();
    }
}

public class ResourceShopUIView : GUIStackableView
{
    public ResourceShopUIView()
    {
        WindowTitle = "資源";
        TemplatePathList.Add(GUITemplatePaths.RESOURCE_SHOP_MENU);
        Properties.Add(Text("InformationLabel", UIStrings.Get("GEM_EXPLANATION")));
    }

    public ResourceShopItemSelectorSubview? Subview { get; private set; }

    protected override BGMClips? Music => BGMClips.Shop;

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = new ResourceShopItemSelectorSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject, GUITemplatePaths.RESOURCE_SHOP_ITEM);
        Subview.Create();
        // Must follow Create, because IsEmpty stays true until the subview has added a row.
        UpdateProperty(Visible("EmptyLabel", Subview.IsEmpty));
    }
}

/// <summary>Asks the player to confirm a purchase that costs gems.</summary>
public class ResourceBuyConfirmUIAction : MessageBoxUIAction
{
    /// <summary>
    /// Takes amounts that are already formatted and appends the sentence parts itself: "1個" becomes
    /// "1個を", and a price of "500" becomes "500個で購入しますか？". The base message is empty because these
    /// labels replace it.
    /// </summary>
    public ResourceBuyConfirmUIAction(
        string title, string resourceLabel, string resourceAmountLabel, string gemAmountLabel, string resourceSprite, Action okAction)
        : base(title, "", okAction, MessageBoxType.OkCancel)
    {
        View.TemplatePathList.Add(GUITemplatePaths.RESOURCE_SHOP_CONFIRM);
        Properties.Add(Text("ResourceLabel", resourceLabel));
        Properties.Add(Text("ResourceAmountLabel", resourceAmountLabel + "を"));
        Properties.Add(Text("GemAmountLabel", gemAmountLabel + "個で購入しますか？"));
        Properties.Add(Picture("ResourceSprite", resourceSprite));
    }
}
