namespace Tovari;

/// <summary>Asks for confirmation before a construction or an upgrade is cancelled.</summary>
public class UpgradeCancelBuildingUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public UpgradeCancelBuildingUIAction(MapElement element)
    {
        var work = NameUtils.ToStringExt(element.GetBuildingState());
        var (type, refund) = CancelConstructionCommand.GetRefund(element);
        var excess = Player.Resources.GetResourceByType(type)?.GetExcess(refund) ?? 0;
        var warning = excess < 1 ? "" : "\n" + UIStrings.Get("MILK_TANK_FULL", NameUtils.GetDisplayName(type) + UIUtils.ToAmount(excess));
        View.WindowTitle = work + "をやめますか？";
        // The buttons are labelled yes and no, because "Cancel" would be ambiguous in a question about cancelling.
        View.SetOKCancelButton("button_text_yes", "button_text_no");
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
        Properties.Add(Text("MessageDialogLabel", UIStrings.Get("STOP_UPGRADE_CONFIRMATION", NameUtils.GetElementDisplayName(element), work) + warning));
        OnClick("OkButton", () => element.CancelBuild());
        // Closes the dialog when the work ends, because there is nothing left to cancel.
        element.FinishUpgradeObservers += Close;
    }
}
