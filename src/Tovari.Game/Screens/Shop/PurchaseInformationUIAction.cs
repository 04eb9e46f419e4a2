namespace Tovari;

/// <summary>How many of the player's gems were bought.</summary>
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
        var gems = Player.Instance!.Resources.Gems!;
        Properties.Add(new GUIViewInfo { Name = "PurchaseGemsLabel", Text = UIUtils.ToAmount(gems.PurchaseAmount) });
        Properties.Add(new GUIViewInfo { Name = "FreeGemsLabel", Text = UIUtils.ToAmount(gems.FreeAmount) });
    }
}
