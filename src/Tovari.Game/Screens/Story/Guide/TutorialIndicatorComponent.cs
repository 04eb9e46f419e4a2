using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Follows a target on the screen: a part of the interface, an object on the field, or an area of the field.</summary>
public class TutorialIndicatorComponent : Component
{
    private Camera? uiCamera;
    private SceneObject? targetObject;
    private FieldComponent? fieldComp;
    private VectorFixedPoint2 targetFieldPosition;
    private VectorFixedPoint2 targetFieldSize;

    /// <summary>Whether the target is an area of the field, not an object.</summary>
    private bool usingField;

    /// <summary>Whether the target is on the field, which the main camera shows.</summary>
    private bool usingMainCamera;

    /// <summary>The indicator's own widget, which is ignored when the target is measured.</summary>
    private Widget? ownWidget;

    /// <summary>Position to which the indicator moves, in world coordinates of the interface.</summary>
    protected Vector3 centerPos { get; set; }

    /// <summary>Bounds of the target, in world coordinates of the interface.</summary>
    protected Bounds bounds { get; private set; }

    /// <summary>Whether the target exists and is visible.</summary>
    protected bool IsTargetVisible
        => uiCamera.Exists() && (usingField || targetObject.Exists() && targetObject.ActiveInHierarchy)
            && (!usingMainCamera || fieldComp.Exists() && fieldComp.SceneObject.ActiveInHierarchy && GameEnvironment.GetMainCamera() != null && !BackgroundMode.IsEnabled);

    /// <summary>Sets the object that the indicator follows.</summary>
    public virtual void SetParent(SceneObject parentObject)
    {
        (usingField, targetObject, fieldComp) = (false, parentObject, GameEnvironment.GetFieldComponent());
        usingMainCamera = fieldComp.Exists() && parentObject.Transform.IsSelfOrDescendantOf(fieldComp.Transform);
        uiCamera = GameEnvironment.GetNGUICamera();
    }

    /// <summary>Sets the area of the field that the indicator follows. Position and size are in cells.</summary>
    public virtual void SetParent(VectorFixedPoint2 fieldPos, VectorFixedPoint2 size)
    {
        (usingField, usingMainCamera, targetFieldPosition, targetFieldSize) = (true, true, fieldPos, size);
        fieldComp = GameEnvironment.GetFieldComponent();
        Transform.SetParent(fieldComp?.Transform, Parenting.KeepLocalTransform);
        uiCamera = GameEnvironment.GetNGUICamera();
    }

    protected override void OnCreate()
    {
        Transform.SetParent(GameEnvironment.GetUITargetTransform(), Parenting.KeepLocalTransform);
        SceneObject.SetLayerRecursively(VKLayers.NGUI_LAYER);
        ResetTransform();
        ownWidget = SceneObject.GetComponentsInChildren<Widget>(includeInactive: true).FirstOrDefault();
    }

    /// <summary>Moves the indicator to its target. While the target is hidden, the indicator stays where it is.</summary>
    protected override void OnUpdate()
    {
        if (!IsTargetVisible)
            return;
        SetFromBounds();
        Transform.Position = centerPos;
    }

    protected virtual void SetFromBounds()
    {
        if (usingField)
        {
            if (GameEnvironment.GetMainCamera() is not { } camera || !fieldComp.Exists())
                return;
            var start = camera.WorldToScreen(fieldComp.GetWorldPositionFromFixedPointPosition(targetFieldPosition));
            var end = camera.WorldToScreen(fieldComp.GetWorldPositionFromFixedPointPosition(targetFieldPosition + targetFieldSize));
            bounds = ToUICoordinates(new Bounds(start, end - start));
        }
        else if (usingMainCamera)
            bounds = ToUICoordinates(targetObject!.GetOverallScreenBoundsMainCameraBoxCollider());
        else
            bounds = targetObject!.GetOverallBoundsBoxCollider(useWidgets: true, ownWidget);
        centerPos = bounds.Center;
        ResetTransform();
    }

    private void ResetTransform() => (Transform.LocalPosition, Transform.LocalScale) = (Vector3.Zero, Vector3.One);

    private Bounds ToUICoordinates(Bounds screenBounds)
    {
        var box = new Bounds(ToUICoordinates(screenBounds.Center), Vector3.Zero);
        for (var corner = 0; corner < 8; corner++)
        {
            // Each of the three bits selects one of the two sides along an axis: −1 or 1.
            var side = new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);
            box.Encapsulate(ToUICoordinates(screenBounds.Center + screenBounds.Extents * side));
        }
        return box;
    }

    private Vector3 ToUICoordinates(Vector3 pixel) => uiCamera!.ScreenToWorld(pixel with { Z = 0 });
}
