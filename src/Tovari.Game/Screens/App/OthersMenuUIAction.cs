/*
 * Binds the named buttons of one template to their click handlers, most of which open another
 * action on the clicked object. The constructor fills Properties, either with what
 * OnlineFeatures.GetButton returns or through AddButton, which AddWebPageButton also uses. The
 * view only supplies the title and the template.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A menu with functions outside the game itself, such as news, settings and help.</summary>
[UIAction(UIActionType.OthersMenuUIAction, AllowedInNewsPages = true)]
public class OthersMenuUIAction : GUISharedViewAction<OthersMenuUIView>
{
    public OthersMenuUIAction()
    {
        Properties.Add(OnlineFeatures.GetButton("ProfileButton", static it => UserProfileUIAction.Create(Player.Instance!.Id, it)));
        Properties.Add(OnlineFeatures.GetButton("NewsButton", static it => new NewsUIAction().Perform(it)));
        AddButton("SettingsButton", static it => new UserSettingsUIAction().Perform(it));
        AddButton("HelpButton", static it => new GUIWebViewAction(URLType.Help).Perform(it));
        // The address is passed a second time so that it also decides the visibility. Buttons that
        // pass no address stay visible, because null?.Length is null and null != 0 is true.
        AddButton("ContactButton", ApplicationUtils.ConfirmOpenMailer, ApplicationUtils.Mail_Adress);
        Properties.Add(OnlineFeatures.GetButton("MigrationButton", AccountUIAction.Create));
        AddButton("TermsButton", static it => new AgreementMenuUIAction().Perform(it));
        AddWebPageButton("OfficialWebButton", URLType.OfficialWeb);
        AddWebPageButton("TwitterButton", URLType.Twitter);
        AddButton("ChangeNameButton", static _ => NameChange.Start());
    }

    private void AddWebPageButton(string name, URLType type)
    {
        // Read once, while the menu is built, so the string that decides the visibility is also
        // the one that a click opens.
        var address = type.GetURLFormat();
        AddButton(name, it => ApplicationUtils.ConfirmOpenURL(it, address), address);
    }

    /// <param name="address">Address that the button opens, or null for a button without address. An empty address hides the button.</param>
    private void AddButton(string name, Action<SceneObject> onClick, string? address = null)
        => Properties.Add(new GUIControllerInfo { Name = name, Visible = address?.Length != 0, ClickEvent = it => onClick(it.SceneObject) });
}

public class OthersMenuUIView : GUIGridMenuView
{
    public OthersMenuUIView()
    {
        WindowTitle = "その他";
        TemplatePathList.Add(GUITemplatePaths.OTHERS_MENU);
    }
}
