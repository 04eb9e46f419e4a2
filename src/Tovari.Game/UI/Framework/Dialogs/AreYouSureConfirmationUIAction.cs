/*
 * Builds a popup whose text puts the resource's display name directly before the amount. The given
 * action is attached to the OK button only, so cancelling spends nothing.
 */
namespace Tovari;

/// <summary>Asks for confirmation before resources are spent.</summary>
public class AreYouSureConfirmationUIAction : GUISharedViewAction<GUISinglePopupView>
{
    public AreYouSureConfirmationUIAction(ResourceType resType, int amount, Action okAction)
    {
        View.WindowTitle = "注意";
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_DIALOG_LABEL);
        View.SetOKCancelButton();
        OnClick("OkButton", okAction);
        Properties.Add(Text("MessageDialogLabel", $"{UIUtils.GetDisplayResourceType(resType)}{amount}を消費します。続けますか？"));
    }
}
