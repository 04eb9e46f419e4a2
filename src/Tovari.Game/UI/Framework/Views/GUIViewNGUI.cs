using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A view on the interface: it lies below the one interface root and closes through an effect.</summary>
public abstract partial class GUIViewNGUI : GUIView
{
    /// <summary>The object below which all views are built. Set once the scene's interface exists.</summary>
    public static SceneObject? UITargetObject
    {
        get => World.Current.State<Target>().Object;
        set => World.Current.State<Target>().Object = value;
    }

    /// <summary>The list with its own camera that belongs to the view.</summary>
    public GUICameraScrollSubview? CameraScrollSubview { get; private set; }

    public override SceneObject AddChild(SceneObject? parent, Template template)
    {
        var instance = Scene.Instantiate(template, parent?.Transform);
        var place = instance.Transform;
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        return Adopt(instance);
    }

    /// <summary>Makes an empty object of the view.</summary>
    public SceneObject AddChild(SceneObject parent) => Adopt(new SceneObject("GameObject", parent.Transform));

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

    /// <summary>A popup that covered the view has gone.</summary>
    public virtual void ShowByPopupView() => SetActiveBoxCollider(true);

    /// <summary>A popup comes to cover the view.</summary>
    public virtual void HideByPopupView() => SetActiveBoxCollider(false);

    public void RegisterCameraScrollSubview(GUICameraScrollSubview subview) => CameraScrollSubview = subview;

    /// <summary>The view is the top window again: its list is rebuilt if that was asked for meanwhile.</summary>
    public void OnReturenCameraScrollSubview() => CameraScrollSubview?.OnReturen();

    protected override SceneObject[] CreateInternal()
    {
        CheckTemplates();
        var target = UITargetObject.Exists() ? UITargetObject : throw new InvalidOperationException("There is no interface to build a view on");
        var wraps = TemplatePathList.size > 1 || this is GUIGroupButtonView;
        var parent = wraps ? AddChild(target) : target;
        var instances = InstantiateTemplates(parent);
        RootObject = wraps ? parent : instances[0];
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

    /// <summary>Plays the effect of opening or closing. Whoever has none runs the action at once.</summary>
    protected abstract void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction);

    protected abstract void OnFinishedAnimation(bool isPlayFoward);

    /// <summary>Nothing of the view answers to touches any more while it closes.</summary>
    protected override void OnDestroying(ClosingEventArgs e)
    {
        // The items that a list has got since are part of it, too.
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

    /// <summary>Tells the list of the foremost window that no popup lies over it, or that one does.</summary>
    protected static void SetActivePreviewCameraScroll(bool isActive)
        => GetFrontView<GUIWindowedView>()?.CameraScrollSubview?.SetActive(isActive);

    /// <summary>Plays a clip of the view's own animation and ends with the two steps that follow every effect.</summary>
    private protected void PlayWindowClip(string clipName, bool isPlayFoward, Action? finishAction)
    {
        void Finish()
        {
            OnFinishedAnimation(isPlayFoward);
            finishAction.Call();
        }

        var player = RootObject.Exists() ? RootObject.GetComponent<VKUIPlayAnimation>() : null;
        // On a hidden object the end would never come.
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

    private SceneObject Adopt(SceneObject instance)
    {
        instance.SetLayerRecursively(VKLayers.NGUI_LAYER);
        AddCache(instance);
        return instance;
    }

    private class Target
    {
        public SceneObject? Object { get; set; }
    }
}
