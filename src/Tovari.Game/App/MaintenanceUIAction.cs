/*
 * Builds a message box whose text goes into the MaintText element, since the base class gets an
 * empty message, and whose button offers the official site and then loads the current scene.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Says that the server is closed. Every way out leads back to the title.</summary>
public class MaintenanceUIAction : MessageBoxUIAction
{
    private const string Controller = "MaintButtonController";

    public MaintenanceUIAction(string title, string msg, Action okAction) : base(title, "", okAction, MessageBoxType.Empty)
    {
        View.TemplatePathList.Add(GUITemplatePaths.MAINTENANCE_DIALOG);
        Properties.Add(new GUIViewInfo { Name = "MaintText", Text = msg });
        Properties.Add(new GUIControllerInfo { Name = Controller, Visible = true, ClickEvent = GoToOfficialSite });
    }

    private static void GoToOfficialSite(VKUIElementComponent comp)
    {
        // The address is looked up at the click, not when the dialog is built.
        ApplicationUtils.ConfirmOpenURL(comp.SceneObject, GameEnvironment.GetServerInfo().GetURL(URLType.OfficialWeb));
        GameEnvironment.LoadCurrentScene();
    }
}
