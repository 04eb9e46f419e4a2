using Tovari.Engine;

namespace Tovari;

/// <summary>A view that can stay open while windows and popups open and close.</summary>
public abstract class GUISafeFixedView : GUIViewNGUI
{
    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction) => finishAction.Call();

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }
}

/// <summary>A display, such as the home screen, that closes all other displays, windows and popups when it opens.</summary>
public abstract class GUIFixedView : GUISafeFixedView
{
    protected override SceneObject[] CreateInternal()
    {
        CloseByType<GUISafeFixedView>(true);
        CloseByType<GUIFullScreenView>(true);
        return base.CreateInternal();
    }
}

/// <summary>Like <see cref="GUIFixedView"/>, but opening it doesn't close other views.</summary>
public abstract class GUIFixedSubView : GUISafeFixedView;
