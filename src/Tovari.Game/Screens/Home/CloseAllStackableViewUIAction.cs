using Tovari.Engine;

namespace Tovari;

/// <summary>Closes every window and popup, and the menu of the home screen.</summary>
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
