using Tovari.Engine;

namespace Tovari;

/// <summary>A view that covers the field. While one can be seen, the displays over the field are hidden.</summary>
public abstract class GUIFullScreenView(bool isHideMainCamera = true) : GUIViewNGUI
{
    private SceneObject? hiddenCamera;

    /// <summary>Raised once when the displays over the field are back after this view has closed.</summary>
    public event Action? onShowObservers;

    /// <summary>The player goes somewhere himself.</summary>
    internal static event Action? OpenedByPlayer;

    /// <summary>How many views cover the field now.</summary>
    public static int Count => GetCountByType<GUIView>(static view => view.CoversField);

    /// <summary>Switches the camera of the field off while the view exists.</summary>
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
        var told = onShowObservers;
        onShowObservers = null;
        told?.Invoke();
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
