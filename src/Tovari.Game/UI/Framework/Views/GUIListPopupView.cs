namespace Tovari;

/// <summary>
/// A large popup with a long list. The list has its own camera, so the animations of the popup don't scale it. Therefore the list is only visible
/// between the opening and the closing animation.
/// </summary>
public abstract class GUIListPopupView : GUIPopupView
{
    private GUICameraScrollSubview? list;

    protected GUIListPopupView() => WindowType = PopupWindowType.Large;

    /// <summary>Creates the list, or returns null if there is nothing to show.</summary>
    protected abstract GUICameraScrollSubview? CreateList();

    protected override void OnStartAnimation(bool isPlayFoward)
    {
        base.OnStartAnimation(isPlayFoward);
        if (!isPlayFoward)
            list?.Hide();
    }

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
        base.OnFinishedAnimation(isPlayFoward);
        if (!isPlayFoward || list != null)
            return;
        list = CreateList();
        list?.Create();
    }
}
