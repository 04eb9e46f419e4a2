using Tovari.Engine;

namespace Tovari;

/// <summary>Lies over the field and stays while windows and popups come and go. It opens and closes without an effect.</summary>
public abstract class GUISafeFixedView : GUIViewNGUI
{
    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction) => finishAction.Call();

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }
}

/// <summary>The main display of a mode, such as the home base: it takes the place of everything that is open.</summary>
public abstract class GUIFixedView : GUISafeFixedView
{
    protected override SceneObject[] CreateInternal()
    {
        CloseByType<GUISafeFixedView>(true);
        CloseByType<GUIFullScreenView>(true);
        return base.CreateInternal();
    }
}

/// <summary>A display beside the main one, hidden with it.</summary>
public abstract class GUIFixedSubView : GUISafeFixedView;
