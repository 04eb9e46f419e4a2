using Tovari.Engine;

namespace Tovari;

/// <summary>Shows why the session has ended, for example because of maintenance. All buttons lead back to the title screen.</summary>
public class MaintenanceUIAction : MessageBoxUIAction
{
    private const string Controller = "MaintButtonController";

    /// <param name="okAction">Never called, because the message has no OK button.</param>
    public MaintenanceUIAction(string title, string msg, Action okAction) : base(title, "", okAction, MessageBoxType.Empty)
    {
        View.TemplatePathList.Add(GUITemplatePaths.MAINTENANCE_DIALOG);
        Properties.Add(Text("MaintText", msg));
        Properties.Add(new GUIControllerInfo { Name = Controller, Visible = ServerInfo.Settings.OfficialSite.Length > 0, ClickEvent = GoToOfficialSite });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        base.OnPerform(sender);
        var root = View.RootObject!;
        // The button for the official site ignores touches in the frame in which the message appears, because they weren't meant for it.
        if (root.GetComponentInNamedChild<BoxCollider>(Controller) is { } area)
        {
            area.Enabled = false;
            Loader.DelayedPerform(root, () => area.Enabled = true);
        }
        View.Window!.CloseUIButton!.SceneObject.GetComponentInChildren<VKUIActionCallerComponent>()!.action = UIActionType.MaintCloseButton;
    }

    private static void GoToOfficialSite(VKUIElementComponent comp)
    {
        ApplicationUtils.ConfirmOpenURL(comp.SceneObject, GameEnvironment.GetServerInfo().GetURL(URLType.OfficialWeb));
        GameEnvironment.LoadCurrentScene();
    }
}
