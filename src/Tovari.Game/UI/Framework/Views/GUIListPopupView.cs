namespace Tovari;

/// <summary>A large popup with a long list. That is seen by a camera of its own, which doesn't grow and shrink with the popup.</summary>
public abstract class GUIListPopupView : GUIPopupView
{
    private GUICameraScrollSubview? list;

    protected GUIListPopupView() => WindowType = PopupWindowType.Large;

    /// <summary>Null when there is nothing to list.</summary>
    protected abstract GUICameraScrollSubview? MakeList();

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
        list = MakeList();
        list?.Create();
    }
}
