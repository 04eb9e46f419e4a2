namespace Tovari;

/// <summary>Shows how many of the player's gems were bought, and how many were free.</summary>
public class PurchaseInformationUIAction : GUISharedViewAction<PurchaseInformationUIView>
{
    public PurchaseInformationUIAction() => OnClick("OkButton", View.Close);
}

public class PurchaseInformationUIView : GUIPopupView
{
    public PurchaseInformationUIView()
    {
        WindowTitle = "購入情報";
        WindowType = PopupWindowType.Small;
        TemplatePathList.Add(GUITemplatePaths.PURCHASE_INFO_POPUP);
        var gems = Player.Resources.Gems!;
        Properties.Add(Text("PurchaseGemsLabel", UIUtils.ToAmount(gems.PurchaseAmount)));
        Properties.Add(Text("FreeGemsLabel", UIUtils.ToAmount(gems.FreeAmount)));
    }
}
