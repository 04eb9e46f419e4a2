using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The base class of screens, windows and popups. Screens and windows hide the displays over the field; popups hide only the buttons for the selected
/// object.
/// </summary>
public abstract class GUIFullScreenView(bool isHideMainCamera = true) : GUIViewNGUI
{
    /// <summary>Object of the field's camera if this view has deactivated it, otherwise null.</summary>
    private SceneObject? hiddenCamera;

    /// <summary>
    /// Raised once when this view has closed and the displays over the field are visible again. Not raised if another screen, window or popup is
    /// still visible.
    /// </summary>
    public event Action? onShowObservers;

    /// <summary>Raised when a screen, window or popup opens, unless the home screen has opened it automatically.</summary>
    internal static event Action? OpenedByPlayer;

    /// <summary>Number of visible screens, windows, popups and story scenes.</summary>
    public static int Count => GetCountByType<GUIView>(static view => view.CoversField);

    /// <summary>Whether the camera of the field is deactivated while the view is open.</summary>
    public bool IsHideMainCamera { get; protected set; } = isHideMainCamera;

    internal sealed override bool CoversField => true;

    public void UnregisterShowObservers() => onShowObservers = null;

    protected override SceneObject[] CreateInternal()
    {
        if (!IsAutoPerformOnBuildMainUI)
            OpenedByPlayer?.Invoke();
        var instances = base.CreateInternal();
        if (IsHideMainCamera && Camera.Main is { } main && main != GameEnvironment.GetNGUICamera())
        {
            hiddenCamera = main.SceneObject;
            hiddenCamera.SetActive(false);
        }
        SortOrder = -1;
        HidePreviousView();
        return instances;
    }

    protected virtual void HidePreviousView() => ForeachView<GUIViewNGUI>(static view =>
    {
        if (view is GUIFixedView or GUIFixedSubView or GUIGroupButtonView)
            view.Hide();
    });

    protected virtual void ShowPreviousView()
    {
        if (GetCountByType<GUIFullScreenView>() > 0)
            return;
        ForeachView<GUIViewNGUI>(static view =>
        {
            if (view is GUIFixedView or GUIFixedSubView or GUIGroupButtonView && !view.Visible && !view.IgnoreReturnToShow)
                view.Show();
        });
        var handlers = onShowObservers;
        onShowObservers = null;
        handlers?.Invoke();
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
        if (hiddenCamera.Exists())
            hiddenCamera.SetActive(true);
        hiddenCamera = null;
        base.OnDestroying(e);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShowPreviousView();
    }
}
