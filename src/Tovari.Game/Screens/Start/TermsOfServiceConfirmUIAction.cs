/*
 * Lets the caller decide what follows: each button only runs the callback passed to the
 * constructor. The view is a popup without a close button that loads the terms in a web view.
 */
namespace Tovari;

/// <summary>Shows the terms of service, which the player must accept or refuse.</summary>
public class TermsOfServiceConfirmUIAction : GUISharedViewAction<TermsOfServiceConfirmUIView>
{
    public TermsOfServiceConfirmUIAction(Action agreeCallback, Action disagreeCallback)
    {
        OnClick("AgreeButton", agreeCallback);
        OnClick("DisagreeButton", disagreeCallback);
    }
}

public class TermsOfServiceConfirmUIView : GUISinglePopupView
{
    public TermsOfServiceConfirmUIView()
    {
        WindowTitle = "利用規約に同意する";
        WindowType = PopupWindowType.Large;
        IsVisibleCloseButton = false;
        TemplatePathList.Add(GUITemplatePaths.LOCAL_TERMS_OF_CONFIRM_AGREE_DISAGREE);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Done here and not in the constructor, because the web view needs the popup's root
        // object.
        VKUIWebViewComponent.Create(RootObject!, URLType.TermsOfService, Close);
    }
}
