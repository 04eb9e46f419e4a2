using Tovari.Engine;

namespace Tovari;

/// <summary>What concerns the player and not his town.</summary>
[UIAction(UIActionType.OthersMenuUIAction, OpenToPages = true)]
public class OthersMenuUIAction : GUISharedViewAction<OthersMenuUIView>
{
    public OthersMenuUIAction()
    {
        AddButton("ProfileButton", static it => UserProfileUIAction.Create(Player.Instance!.Id, it));
        AddButton("NewsButton", static it => new NewsUIAction().Perform(it));
        AddButton("SettingsButton", static it => new UserSettingsUIAction().Perform(it));
        AddButton("HelpButton", static it => new GUIWebViewAction(URLType.Help).Perform(it));
        AddButton("ContactButton", ApplicationUtils.ConfirmOpenMailer);
        AddButton("MigrationButton", AccountUIAction.Create);
        AddButton("TermsButton", static it => new AgreementMenuUIAction().Perform(it));
        AddButton("OfficialWebButton", static it => OpenPage(it, "公式サイト", URLType.OfficialWeb));
        AddButton("TwitterButton", static it => OpenPage(it, "公式Twitter", URLType.Twitter));
        AddButton("ChangeNameButton", static _ => NameChange.Start());
    }

    /// <summary>Only servers have pages.</summary>
    private static void OpenPage(SceneObject it, string title, URLType type)
    {
        var address = GameEnvironment.GetServerInfo().GetURL(type);
        if (string.IsNullOrEmpty(address))
            MessageBoxUIAction.CreatePopup(title, OnlineOnly.Reason);
        else
            ApplicationUtils.ConfirmOpenURL(it, address);
    }

    private void AddButton(string name, Action<SceneObject> click)
        => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = it => click(it.SceneObject) });
}

public class OthersMenuUIView : GUIGridMenuView
{
    public OthersMenuUIView()
    {
        WindowTitle = "その他";
        TemplatePathList.Add("UI/Prefabs/Statics/MainScene/Panels/OthersMenu/OthersMenu");
    }
}
