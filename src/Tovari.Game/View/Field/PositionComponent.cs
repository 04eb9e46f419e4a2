using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Moves an object to the position of its model in the simulation. The model is a projectile, an area of effect or a moving trap.</summary>
public class PositionComponent : Component
{
    /// <summary>Offset from the position of a trap to the origin of its view, in world units.</summary>
    public static readonly Vector3 TrapOffset = new(-2, 0, -2);

    private FieldComponent? fieldComponent;
    private IPositioned? positioned;
    private IRotatingEffect? rotatingEffect;

    public bool IsRotateToDirection { get; set; }

    /// <summary>The part that is rotated; null to rotate the whole object.</summary>
    public SceneObject? RotateObject { get; set; }

    public Vector3 Offset { get; set; }

    public Vector3 Position => fieldComponent!.GetWorldPositionFromFixedPointPosition(positioned!.Position3d);

    public Vector3 AreaOfEffectPosition => fieldComponent!.GetWorldPositionFromFixedPointPosition(rotatingEffect!.Position3d);

    public Vector3 TargetPosition => fieldComponent!.GetWorldPositionFromFixedPointPosition(rotatingEffect!.TargetPosition);

    /// <summary>If the element is a trap that moves in battle, binds its view to its model. Does nothing for other elements.</summary>
    public static void Initialize(FieldComponent fieldComponent, MapElementComponent mapElementComponent)
    {
        var element = mapElementComponent.MapElement!;
        if (element.MapType is not (MapType.TrapBall or MapType.AirDefenseTrap)
            || mapElementComponent.SceneObject.GetComponent<PositionComponent>() is not { } component)
            return;
        if (element.MapType == MapType.TrapBall || !element.IsCompleted())
            component.Offset = TrapOffset;
        component.Initialize(fieldComponent, element, component.Offset);
    }

    public void Initialize(FieldComponent fieldComponent, IPositioned positioned, Vector3 offset)
    {
        Initialize(fieldComponent, positioned);
        Offset = offset;
        Transform.Position = (rotatingEffect != null ? AreaOfEffectPosition : Position) + offset;
    }

    /// <summary>Binds the object to the model without moving it.</summary>
    public void Initialize(FieldComponent fieldComponent, IPositioned positioned)
    {
        Unbind();
        (this.fieldComponent, this.positioned, rotatingEffect) = (fieldComponent, positioned, positioned as IRotatingEffect);
        if (positioned is IAreaOfEffect area)
        {
            var limit = fieldComponent.GetWorldPositionFromFixedPointPosition(area.LimitPosition);
            Transform.LocalScale = new Vector3(Vector3.Distance(limit, Position) * 0.1f);
        }
        ((IDestroyable)positioned).DestroyObservers += Delete;
    }

    /// <summary>Unbinds the object and returns pooled effects to the pool. Also called when the model is destroyed.</summary>
    public void Delete()
    {
        if (!Unbind())
            return;
        if (RotateObject is { } rotatingPart && rotatingPart.Layer == VKLayers.FX_LAYER)
        {
            RotateObject = null;
            FXPool.ReleaseInstance(rotatingPart);
        }
        if (SceneObject.Layer == VKLayers.FX_LAYER)
            FXPool.ReleaseInstance(SceneObject);
    }

    protected override void OnUpdate()
    {
        if (!fieldComponent.Exists())
            return;
        if (!fieldComponent.GameLogicComponent.IsBattleMode || positioned == null)
            return;
        // After the battle, the simulation no longer moves or removes shots and areas of effect.
        if (positioned is IShell or IAreaOfEffect && fieldComponent.Field.BattlePlayer is { BattleStatus.IsBattleOver: true })
        {
            Delete();
            return;
        }
        // Objects without a target look from their old position to the new one, so they must be rotated before they are moved.
        var newPosition = (rotatingEffect != null ? AreaOfEffectPosition : Position) + Offset;
        if (rotatingEffect != null)
            Transform.Position = newPosition;
        if (IsRotateToDirection)
            (RotateObject?.Transform ?? Transform).LookAt(rotatingEffect != null ? TargetPosition + Offset : newPosition);
        Transform.Position = newPosition;
    }

    protected override void OnDestroy() => Unbind();

    private bool Unbind()
    {
        if (positioned is not IDestroyable target)
            return false;
        target.DestroyObservers -= Delete;
        (positioned, rotatingEffect, fieldComponent) = (null, null, null);
        return true;
    }
}
