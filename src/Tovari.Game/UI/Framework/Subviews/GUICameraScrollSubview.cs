using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A list that isn't part of its window. The list has its own camera, which shows it through a hole in the window and moves when the player scrolls.
/// Only one list is active at a time.
/// </summary>
public abstract class GUICameraScrollSubview
{
    /// <summary>Distance up to which items outside the visible area are ready to be drawn. A multiple of the area's size.</summary>
    protected const float VIEW_MARGIN = 1.25f;

    private readonly string templatePath;

    /// <summary>For each axis, 1 if the list scrolls along it, otherwise 0.</summary>
    private readonly Vector2 axes;
    private bool isCreated;
    private bool isDestroyed;
    private bool needsRefresh;

    protected GUICameraScrollSubview(GUIWindowedView view, ScrollType type, string templatePath)
    {
        View = view;
        this.templatePath = templatePath;
        axes = new Vector2(type == ScrollType.VERTICAL ? 0 : 1, type == ScrollType.HORIZONTAL ? 0 : 1);
    }

    public enum ScrollType
    {
        FREE,
        VERTICAL,
        HORIZONTAL,
    }

    /// <summary>The parent object of all lists with their own camera. Null before the first one is created.</summary>
    public static SceneObject? VIEW_ROOT => Shared.Root.Exists() ? Shared.Root : null;

    public GUIWindowedView View { get; }

    public Player Player => GameEnvironment.GetCurrentPlayer()!;

    public virtual SceneObject? ContentObject { get; private set; }

    public ScrollCamera? ViewCamera { get; private set; }

    /// <summary>Whether drags scroll the list. Changes take effect in <see cref="SetDragTarget"/>.</summary>
    protected bool isActiveByCameraScroll { get; set; } = true;

    protected bool IsDestroyed => isDestroyed;

    /// <summary>Whether the list is being dragged or still moving.</summary>
    public bool IsSuspended => ViewCamera.Exists() && ViewCamera.IsScrolling;

    public bool IsCameraActive => ViewCamera.Exists() && ViewCamera.SceneObject.ActiveInHierarchy;

    private static SharedState Shared => World.Current.State<SharedState>();

    /// <summary>Makes the camera of the list draw into <see cref="WindowHole"/>.</summary>
    private CameraHole? CameraHole => ViewCamera.Exists() ? ViewCamera.SceneObject.GetComponent<CameraHole>() : null;

    /// <summary>The hole in the window through which the player sees the list; null if there is none.</summary>
    protected CameraScrollParentComponent? WindowHole
        => View.RootObject.Exists() ? View.RootObject.GetComponentInChildren<CameraScrollParentComponent>(includeInactive: true) : null;

    /// <summary>
    /// Creates the list, or only its items if the list exists already. If the window is hidden, the list is only created when the player
    /// returns to the window.
    /// </summary>
    public virtual void Create()
    {
        if (!isCreated && !View.Visible)
        {
            View.RegisterCameraScrollSubview(this);
            NeedRefresh();
            return;
        }
        if (isCreated)
            OnClear();
        else
            Initialize();
        OnCreate();
    }

    /// <param name="useRoutine">Whether to wait for the next frame, so that the window appears first.</param>
    public void Create(bool useRoutine)
    {
        if (!useRoutine)
        {
            Create();
            return;
        }
        View.RootObject!.StartCoroutine(CreateLater());

        IEnumerator CreateLater()
        {
            yield return null;
            Create();
        }
    }

    /// <summary>Creates the list, unless it exists already.</summary>
    public bool TryCreate()
    {
        if (isCreated)
        {
            DelayAction(UpdateAnchors);
            return false;
        }
        Create();
        return true;
    }

    public void Clear() => OnClear();

    /// <summary>Hides the list. Its contents are destroyed two frames later.</summary>
    public virtual void Destroy()
    {
        if (!isCreated)
        {
            isDestroyed = true;
            return;
        }
        OnDestroy();
        if (ViewCamera.Exists())
        {
            ViewCamera.SceneObject.SetActive(false);
            ViewCamera.Transform.LocalPosition = Vector3.Zero;
            ViewCamera.Moved -= OnMoved;
        }
        var content = ContentObject;
        // Otherwise the camera of the next list would show these contents, too. Also stops coroutines that are still adding items.
        if (content.Exists())
            content.SetActive(false);
        GetRoutineHost(VIEW_ROOT!).StartCoroutine(Remove());
        Shared.CreatedSubviews.Remove(this);
        isDestroyed = true;

        IEnumerator Remove()
        {
            yield return null;
            yield return null;
            Scene.Destroy(content);
            View.RefreshCaches();
        }
    }

    public void Show()
    {
        HideOtherLists();
        SetVisible();
    }

    public virtual void Hide()
    {
        HideOtherLists();
        if (ViewCamera.Exists())
            ViewCamera.SceneObject.SetActive(false);
    }

    /// <param name="enable">False while a popup covers the window. The list then stays visible, but the player can't scroll or tap it.</param>
    public void SetActive(bool enable)
    {
        HideOtherLists();
        if (enable)
            SetVisible();
        else
            ShowAsTexture();
    }

    public void UpdateAnchors() => WindowHole?.UpdateAnchors();

    /// <summary>Disables or enables touches on the list, including drags that scroll it.</summary>
    public void PauseScroll(bool pause)
    {
        if (ViewCamera.Exists() && ViewCamera.SceneObject.GetComponent<TouchCamera>() is { } touches)
            touches.Enabled = !pause;
        if (WindowHole?.DragCamera is { } forwarder && forwarder.Exists())
            forwarder.Enabled = !pause;
    }

    /// <summary>Scrolls to the start of the list.</summary>
    public void ResetPosition()
    {
        if (isDestroyed || !ViewCamera.Exists())
            return;
        ViewCamera.ResetPosition();
        ContentObject!.GetComponentInChildren<Anchoring>(includeInactive: true)?.Place();
        SetDragTarget();
    }

    /// <summary>Returns whether the element is in the visible area or near it.</summary>
    public bool IsInScreen(SceneObject elem) => ViewCamera.Exists() && ViewCamera.Shows(elem, VIEW_MARGIN);

    /// <summary>Moves the camera to the element, along the axes on which the list scrolls.</summary>
    public void SetFocus(SceneObject elem)
    {
        var offset = Vector3.Zero;
        for (var ancestor = elem.Transform; ancestor != null; ancestor = ancestor.Parent)
        {
            offset += ancestor.LocalPosition;
            if (ancestor.SceneObject.GetComponent<Anchoring>() == null)
                continue;
            var cameraTransform = ViewCamera!.Transform;
            cameraTransform.LocalPosition = new Vector3(
                axes.X > 0 ? offset.X : cameraTransform.LocalPosition.X, axes.Y > 0 ? offset.Y : cameraTransform.LocalPosition.Y, cameraTransform.LocalPosition.Z);
            return;
        }
    }

    /// <summary>Scrolls just far enough to show the element.</summary>
    public void ScrollToElement(SceneObject elem) => ViewCamera?.Reveal(elem);

    /// <summary>Scrolls the list back inside its edges, beginning in the next frame.</summary>
    public void AdjustScroll() => DelayAction(() => ViewCamera?.ScrollByShare(0.001f));

    /// <summary>Requests that the list is created again when the player returns to its window.</summary>
    public void NeedRefresh() => needsRefresh = true;

    /// <summary>Called when the player has returned to the window. Creates the list again if <see cref="NeedRefresh"/> was called.</summary>
    public void OnReturen()
    {
        if (!needsRefresh || isDestroyed)
            return;
        needsRefresh = false;
        Create();
    }

    /// <summary>Runs the action in the next frame, even if the list is invisible, but not if it has been destroyed.</summary>
    public void DelayAction(Action action)
    {
        GetRoutineHost(VIEW_ROOT!).StartCoroutine(Run());

        IEnumerator Run()
        {
            yield return null;
            if (!isDestroyed)
                action();
        }
    }

    /// <param name="onViewRoot">Whether the coroutine continues when the list is deactivated or destroyed.</param>
    public Coroutine StartRoutine(IEnumerator routine, bool onViewRoot = false)
        => GetRoutineHost(onViewRoot ? VIEW_ROOT! : ContentObject!).StartCoroutine(routine);

    public void StopRoutine(Coroutine routine) => GetRoutineHost(ContentObject!).StopCoroutine(routine);

    protected abstract void OnScroll();

    protected abstract void OnClear();

    protected abstract void OnCreate();

    protected abstract void OnInitialize();

    protected abstract void OnDestroy();

    protected virtual void OnShow()
    {
    }

    /// <summary>Makes drags scroll the list, if it can be scrolled.</summary>
    protected void SetDragTarget()
    {
        var target = isActiveByCameraScroll ? ViewCamera : null;
        ContentObject!.GetOrAddComponent<DragForwarder>().Target = target;
        if (WindowHole?.DragCamera is { } forwarder && forwarder.Exists())
            forwarder.Target = target;
    }

    private static SubviewRoutineHost GetRoutineHost(SceneObject sceneObject) => sceneObject.GetOrAddComponent<SubviewRoutineHost>();

    private void Initialize()
    {
        if (VIEW_ROOT == null)
            Shared.Root = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.VIEW_UI_ROOT);
        ContentObject = SafeUIUtils.InstantiateWithAspectRatio(templatePath, VIEW_ROOT!.Transform);
        ContentObject.Name = (View.Window?.Name ?? View.GetType().Name) + "_Subview";
        ViewCamera = ContentObject.GetComponentInChildren<ScrollCamera>(includeInactive: true)
            ?? throw new InvalidOperationException($"{templatePath} has no {nameof(ScrollCamera)}");
        ViewCamera.BoundsRoot = ContentObject.Transform;
        ViewCamera.DragScale = axes;
        ViewCamera.Moved += OnMoved;
        if (WindowHole is { } hole && CameraHole is { } cameraHole)
        {
            (cameraHole.WindowCamera, cameraHole.TopLeft, cameraHole.BottomRight)
                = (GameEnvironment.GetNGUICamera(), hole.TopLeftAnchor!.Transform, hole.BottomRightAnchor!.Transform);
            hole.Contents = ContentObject.GetComponent<Panel>();
            hole.UpdateAnchors();
            cameraHole.Fit();
        }
        isCreated = true;
        SetDragTarget();
        HideOtherLists();
        View.RegisterCameraScrollSubview(this);
        Shared.CreatedSubviews.Add(this);
        OnInitialize();
        ShowAsTextureBelowPopup();
    }

    private void OnMoved(Scrollable list) => OnScroll();

    private void ShowAsTexture()
    {
        if (WindowHole?.Picture is not { } picture || CameraHole is not { } cameraHole)
            return;
        picture.SceneObject.SetActive(true);
        cameraHole.Picture = picture;
    }

    private void ShowDirectly()
    {
        WindowHole?.Picture?.SceneObject.SetActive(false);
        CameraHole?.Picture = null;
    }

    private void SetVisible()
    {
        if (!ContentObject.Exists())
            return;
        ShowDirectly();
        ContentObject.SetActive(true);
        ViewCamera!.SceneObject.SetActive(true);
        WindowHole?.Contents = ContentObject.GetComponent<Panel>();
        OnShow();
        ShowAsTextureBelowPopup();
    }

    /// <summary>
    /// If a popup is in front of the window, shows the list only as a texture, which receives no touches. If the popup has its own list, shows that
    /// list.
    /// </summary>
    private void ShowAsTextureBelowPopup()
    {
        if (GUIViewNGUI.GetFrontView<GUIPopupView>() is not { } popup || popup == View || popup.SortOrder <= View.SortOrder)
            return;
        ShowAsTexture();
        popup.CameraScrollSubview?.SetActive(true);
    }

    private void HideOtherLists()
    {
        foreach (var other in Shared.CreatedSubviews)
        {
            if (other == this || !other.ContentObject.Exists())
                continue;
            other.ContentObject.SetActive(false);
            other.ViewCamera!.SceneObject.SetActive(false);
        }
    }

    private class SharedState
    {
        public SceneObject? Root { get; set; }

        public List<GUICameraScrollSubview> CreatedSubviews { get; } = [];
    }
}

/// <summary>Runs coroutines of lists that have their own camera.</summary>
public class SubviewRoutineHost : CoStopperMonoBehaviour;
