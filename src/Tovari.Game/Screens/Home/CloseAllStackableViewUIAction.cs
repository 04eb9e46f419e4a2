using Tovari.Engine;

namespace Tovari;

/// <summary>Closes all windows of the window stack, all popups, and the menu of the home screen.</summary>
[UIAction(UIActionType.CloseAllWindowUIAction)]
public class CloseAllStackableViewUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
        GUIStackableView.CloseAllWindows();
        GUIView.CloseByType<GUIPopupView>(true);
        BuildSubMenuManager.Instance.CloseSubMenu();
    }
}
