using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Keeps an object where the simulation has what it shows: a shell, an area, a rolling trap.</summary>
public class PositionComponent : Component
{
    /// <summary>The pictures of traps hang from a point before their middle.</summary>
    public static readonly Vector3 TrapOffset = new(-2, 0, -2);

    private FieldComponent? fieldComponent;
    private IPositioned? positioned;
    private IRotatingEffect? rotatingEffect;

    public bool IsRotateToDirection { get; set; }

    /// <summary>What turns; without it the whole object.</summary>
    public SceneObject? RotateObject { get; set; }

    public Vector3 Offset { get; set; }

    public Vector3 Position => fieldComponent!.GetWorldPositionFromFixedPointPosition(positioned!.Position3d);

    public Vector3 AreaOfEffectPosition => fieldComponent!.GetWorldPositionFromFixedPointPosition(rotatingEffect!.Position3d);

    public Vector3 TargetPosition => fieldComponent!.GetWorldPositionFromFixedPointPosition(rotatingEffect!.TargetPosition);

    /// <summary>Lets traps that move in a battle follow their model. Everything else on the ground stands.</summary>
    public static void Initialize(FieldComponent fieldComponent, MapElementComponent mapElementComponent)
    {
        var element = mapElementComponent.MapElement!;
        if (element.MapType is not (MapType.TrapBall or MapType.AirDefenseTrap)
            || mapElementComponent.SceneObject.GetComponent<PositionComponent>() is not { } place)
            return;
        if (element.MapType == MapType.TrapBall || !element.IsCompleted())
            place.Offset = TrapOffset;
        place.Initialize(fieldComponent, element, place.Offset);
    }

    public void Initialize(FieldComponent fieldComponent, IPositioned positioned, Vector3 offset)
    {
        Initialize(fieldComponent, positioned);
        Offset = offset;
        Transform.Position = (rotatingEffect != null ? AreaOfEffectPosition : Position) + offset;
    }

    /// <summary>Binds without moving the object.</summary>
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

    /// <summary>Lets go, and gives what came from the pool of effects back to it. The end of the target does the same.</summary>
    public void Delete()
    {
        if (!Unbind())
            return;
        if (RotateObject is { } turning && turning.Layer == VKLayers.FX_LAYER)
        {
            RotateObject = null;
            FXPool.ReleaseInstance(turning);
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
        // After the end a shot would hang in the air, and a wind blow on among men who stand still.
        if (positioned is IShell or IAreaOfEffect && fieldComponent.Field.BattlePlayer is { BattleStatus.IsBattleOver: true })
        {
            Delete();
            return;
        }
        // What flies looks from where it was to where it is.
        var place = (rotatingEffect != null ? AreaOfEffectPosition : Position) + Offset;
        if (rotatingEffect != null)
            Transform.Position = place;
        if (IsRotateToDirection)
            (RotateObject?.Transform ?? Transform).LookAt(rotatingEffect != null ? TargetPosition + Offset : place);
        Transform.Position = place;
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
