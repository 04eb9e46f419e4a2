using Tovari.Engine;

namespace Tovari;

/// <summary>The base class of windows and popups.</summary>
public abstract class GUIWindowedView : GUIFullScreenView
{
    /// <summary>
    /// Depth of the contents' panel: in front of the frame, which has depth 0, and behind the panels inside the contents, such as lists.
    /// </summary>
    private const int ContentDepth = 1;

    private string windowTitle = "";

    protected GUIWindowedView() : base(isHideMainCamera: true)
    {
    }

    /// <summary>Raised when a closed popup is destroyed. Other windows don't always raise this event.</summary>
    public event Action<VKUIElementComponent>? ElementDestroyEvent;

    public VKUIWindowComponent? Window { get; private set; }

    /// <summary>The title. If it is empty when the window is created, the title in the frame's template remains.</summary>
    public string WindowTitle
    {
        get => windowTitle;
        set
        {
            windowTitle = value ?? "";
            if (Window.Exists())
                Window.Text = windowTitle;
        }
    }

    /// <summary>Whether a popup is in front of the window. Popups that are closing don't count.</summary>
    internal bool IsCovered => Registry.CreatedViews.Exists(view => view is GUIPopupView { Visible: true } popup && popup.SortOrder > SortOrder);

    protected override string BaseLogName => base.BaseLogName + "," + WindowTitle;

    /// <summary>Wraps the contents in a frame and puts the window in front of all others.</summary>
    /// <param name="path">Template of the frame; empty if the topmost object of the contents is the window itself.</param>
    protected virtual void CreateWindow(string path, SceneObject child)
    {
        CreateWindowInternal(path, child);
        var order = GetNextSortingOrder();
        SetContentDepth(child, ContentDepth);
        SetDepth(RootObject == child ? null : RootObject, 0);
        SetSortingOrder(order);
    }

    protected void CreateWindowInternal(string path, SceneObject child)
    {
        var frame = path.Length == 0 ? child : AddChild(child.Transform.Parent?.SceneObject, LoadTemplateByOption(path));
        frame.Name = GetType().Name;
        Window = frame.GetComponent<VKUIWindowComponent>()
            ?? throw new InvalidOperationException($"The frame of {GetType().Name} has no {nameof(VKUIWindowComponent)}");
        Window.View = this;
        if (WindowTitle.Length > 0)
            Window.Text = WindowTitle;
        if (frame != child)
            child.Transform.SetParent(Window.WindowObject!.Transform, Parenting.KeepLocalTransform);
        RootObject = frame;
        RefreshCaches();
        World.Current.Module<BackKey>().Add(Window);
    }

    /// <summary>Sets the depth of the contents, and puts the panels inside the contents in front of the other contents.</summary>
    protected static void SetContentDepth(SceneObject content, int depth)
    {
        if (content.GetComponent<Panel>() == null)
            content.AddComponent<Panel>();
        foreach (var panel in content.GetComponentsInChildren<Panel>(includeInactive: true))
            panel.Depth = panel.SceneObject == content ? depth : Math.Max(panel.Depth, depth + 1);
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
        base.OnDestroying(e);
        if (ElementDestroyEvent != null && Window.Exists())
            Window.ElementDestroyEvent.AddListener(ElementDestroyEvent);
    }

    /// <summary>Returns a sorting order that is in front of all visible windows, including those that are closing.</summary>
    private static int GetNextSortingOrder()
    {
        var order = GetCountByType<GUIWindowedView>();
        foreach (var view in Registry.CreatedViews.Concat(Registry.ClosingViews))
        {
            if (view is GUIWindowedView { Visible: true } window)
                order = Math.Max(order, window.SortOrder + 1);
        }
        return order;
    }
}
