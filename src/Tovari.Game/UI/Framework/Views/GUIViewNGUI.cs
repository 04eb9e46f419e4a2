using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A view of the user interface. All such views except hover views have the same parent object.</summary>
public abstract partial class GUIViewNGUI : GUIView
{
    /// <summary>The parent object of most views. Set after the user interface of the scene has been created.</summary>
    public static SceneObject? UITargetObject
    {
        get => World.Current.State<Target>().ViewParent;
        set => World.Current.State<Target>().ViewParent = value;
    }

    /// <summary>The view's list with its own camera; null if the view has no such list.</summary>
    public GUICameraScrollSubview? CameraScrollSubview { get; private set; }

    public override SceneObject AddChild(SceneObject? parent, Template template)
    {
        var instance = Scene.Instantiate(template, parent?.Transform);
        var transform = instance.Transform;
        (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return RegisterInstance(instance);
    }

    /// <summary>Creates an empty object in the view.</summary>
    public SceneObject AddChild(SceneObject parent) => RegisterInstance(new SceneObject("GameObject", parent.Transform));

    public override void Show()
    {
        base.Show();
        CameraScrollSubview?.Show();
    }

    public override void Hide()
    {
        base.Hide();
        CameraScrollSubview?.Hide();
    }

    /// <summary>Called when no popup covers the view any more.</summary>
    public virtual void ShowByPopupView() => SetActiveBoxCollider(true);

    /// <summary>Called when a popup covers the view.</summary>
    public virtual void HideByPopupView() => SetActiveBoxCollider(false);

    public void RegisterCameraScrollSubview(GUICameraScrollSubview subview) => CameraScrollSubview = subview;

    /// <summary>
    /// Called when the player has returned to this window. Refreshes its list if <see cref="GUICameraScrollSubview.NeedRefresh"/> was called.
    /// </summary>
    public void OnReturenCameraScrollSubview() => CameraScrollSubview?.OnReturen();

    protected override SceneObject[] CreateInternal()
    {
        CheckTemplates();
        var target = UITargetObject.Exists() ? UITargetObject : throw new InvalidOperationException("Views can't be created before the scene has a user interface");
        var needsParent = TemplatePathList.size > 1 || this is GUIGroupButtonView;
        var parent = needsParent ? AddChild(target) : target;
        var instances = InstantiateTemplates(parent);
        RootObject = needsParent ? parent : instances[0];
        Name = RootObject.Name + "@" + GetType().Name;
        SetPropertiesAfterCreate();
        IsCreated = true;
        IsActiveBoxCollider = true;
        if (this is not GUIHoverView)
            Registry.AddCreated(this);
        CreatingView = null;
        return instances;
    }

    protected virtual void SetPropertiesAfterCreate()
    {
        if (Properties.size == 0)
            RefreshCaches();
        else
            UpdateProperties(Properties.ToArray()!);
    }

    /// <summary>
    /// Plays the opening or closing animation, if the view has one, and runs the action. When the view closes, the action runs after the animation.
    /// </summary>
    protected abstract void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction);

    protected abstract void OnFinishedAnimation(bool isPlayFoward);

    /// <summary>
    /// Removes the event handlers of the elements. If the view is visible, plays its closing animation, at whose end the view is destroyed.
    /// </summary>
    protected override void OnDestroying(ClosingEventArgs e)
    {
        // Otherwise, objects that were added since the last refresh would keep their event handlers.
        RefreshCaches();
        ClearAllEvents();
        if (!Visible || e.Cancel)
            return;
        PerformWindowUIEffect(false, DestroyInternal);
        e.Cancel = true;
    }

    protected override void OnDestroyed()
    {
        CloseCameraScrollSubview();
        LogDestory();
    }

    protected void CloseCameraScrollSubview()
    {
        var subview = CameraScrollSubview;
        CameraScrollSubview = null;
        if (subview != null && subview.ContentObject.Exists())
            subview.Destroy();
    }

    /// <summary>Enables touches on the list of the front window, or disables them while a popup is open.</summary>
    protected static void SetActivePreviewCameraScroll(bool isActive)
        => GetFrontView<GUIWindowedView>()?.CameraScrollSubview?.SetActive(isActive);

    /// <summary>Plays a clip of the view's window animation, and then calls <see cref="OnFinishedAnimation"/> and the action.</summary>
    private protected void PlayWindowClip(string clipName, bool isPlayFoward, Action? finishAction)
    {
        void Finish()
        {
            OnFinishedAnimation(isPlayFoward);
            finishAction.Call();
        }

        var player = RootObject.Exists() ? RootObject.GetComponent<VKUIPlayAnimation>() : null;
        // On an inactive object, the animation would never end.
        if (player == null || !RootObject!.ActiveInHierarchy)
        {
            Finish();
            return;
        }
        (player.clipName, player.trigger) = (clipName, PlayTrigger.Activation);
        player.onFinished.Clear();
        player.onFinished.Add(Finish);
        player.Play(isPlayFoward, onlyIfDifferent: false);
    }

    private SceneObject RegisterInstance(SceneObject instance)
    {
        instance.SetLayerRecursively(VKLayers.NGUI_LAYER);
        AddCache(instance);
        return instance;
    }

    private class Target
    {
        public SceneObject? ViewParent { get; set; }
    }
}
