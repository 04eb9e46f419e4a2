using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A view that floats over an object on the field and faces the camera. It isn't in the list of created views, so only its owner can find and close
/// it.
/// </summary>
public abstract partial class GUIHoverView : GUIViewNGUI
{
    /// <summary>The object over which the view floats. Must be set before the view is created.</summary>
    public Transform? Target { get; set; }

    /// <summary>Scale factor of the view.</summary>
    public float Size { get; set; } = 0.2f;

    /// <summary>Height above the target, in the target's coordinates.</summary>
    public float Height { get; set; } = 20;

    /// <summary>The position of the view in the target's coordinates. <see cref="HoverViewPlacement"/> can move the view away from it.</summary>
    public virtual Vector3 Anchor => new(0, Height, 0);

    /// <summary>Whether the anchor is at the upper edge of the view.</summary>
    public virtual bool IsBelowAnchor => false;

    /// <summary>Selects the tag of the view's root object. Has no effect on the drawing order.</summary>
    public bool IsTopMost { get; set; }

    /// <summary>Has no effect.</summary>
    public bool UsePositionInfo { get; set; }

    /// <summary>Whether <see cref="HoverViewPlacement"/> adjusts the size and position of the view.</summary>
    protected virtual bool UsesHoverViewPlacement => true;

    /// <summary>Updates the contents. The owner of the view calls this method.</summary>
    public virtual void Update()
    {
    }

    public override void Close()
    {
        HoverViewPlacement.Remove(this);
        Target = null;
        DestroyOrConfirm(false);
    }

    public override void UpdateProperties(IEnumerable<GUIInfo> records, bool ignoreEnableProperty = false)
    {
        var all = records as GUIInfo[] ?? [.. records];
        base.UpdateProperties(all, ignoreEnableProperty);
        SafeCallMethod(() => ForEachComponentWithInfo<VKUIHoverButtonComponent>(
            GetInformationDictionary(all), static button => button.SceneObject.Name, Apply));
    }

    protected override SceneObject[] CreateInternal()
    {
        if (!Target.Exists())
            throw new InvalidOperationException("Target が設定されていない: " + GetType().Name);
        var instances = base.CreateInternal();
        var rootTransform = RootObject!.Transform;
        rootTransform.SetParent(Target);
        rootTransform.LocalPosition = Anchor;
        if (GameEnvironment.GetFieldCamera() is { } camera)
            rootTransform.Rotation = camera.Transform.Rotation;
        rootTransform.LocalScale = new Vector3(Size);
        RootObject.Tag = IsTopMost ? "HoverView(TopMost)" : "HoverView";
        SetUpDepth(RootObject);
        if (UsesHoverViewPlacement)
            HoverViewPlacement.Add(this);
        if (Properties.size > 0)
            UpdateProperties(Properties.ToArray()!);
        return instances;
    }

    /// <summary>Logs nothing, because hover views open and close too often.</summary>
    protected override void LogCreate()
    {
    }

    protected override void LogDestory()
    {
    }

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction) => finishAction.Call();

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }

    /// <summary>Puts the view in front of the buildings, units and effects on the field.</summary>
    private static void SetUpDepth(SceneObject root)
    {
        var panels = root.GetComponents<Panel>();
        if (panels.Count == 0)
            throw new InvalidOperationException("HoverViewのテンプレートの最上位にPanelがない: " + root.Name);
        if (panels.Count > 1)
        {
            DebugLog.Log("Panelが複数あるため表示順がおかしくなる可能性がある: " + root.Name);
            return;
        }
        (panels[0].SortingLayer, panels[0].SortingOrder, panels[0].Depth) = (VKSortingLayers.UI_ELEMNT, 0, 0);
        root.SetLayerRecursively(0);
    }

    private static void Apply(VKUIHoverButtonComponent button, GUIInfo record)
    {
        // IsEnabled marks the button as enabled or disabled. Enabled switches its component on or off.
        button.IsEnabled = record.Enabled;
        button.Enabled = record.Visible ?? button.Enabled;
    }
}
