/*
 * Opens a web view for the legal document whose button is clicked. The action ties each button of
 * the view's template to a page type, so the names here must match those in the template.
 */
namespace Tovari;

/// <summary>A menu of the legal documents, such as terms of service and privacy policy.</summary>
public class AgreementMenuUIAction : GUISharedViewAction<AgreementMenuUIView>
{
    public AgreementMenuUIAction()
    {
        AddButton("AgreementButton", URLType.TermsOfService);
        AddButton("FundSettlementButton", URLType.Fundsettlement);
        AddButton("PrivacyPolicyButton", URLType.Privacypolicy);
        AddButton("SctButton", URLType.Sct);
    }

    /// <summary>
    /// The web view is created on the click, not with the menu, so each click opens a new one.
    /// </summary>
    private void AddButton(string name, URLType page)
        => OnClick(name, it => new GUIWebViewAction(page).Perform(it));
}

public class AgreementMenuUIView : GUIGridMenuView
{
    public AgreementMenuUIView()
    {
        WindowTitle = "利用規約等";
        TemplatePathList.Add(GUITemplatePaths.AGREEMENT_MENU);
    }
}
