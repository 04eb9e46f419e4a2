/*
 * Shows traps and plays their sounds in response to observers of the model. Initialize decides
 * whether the picture is visible; a hidden trap also listens for being touched, which reveals it,
 * and for its destruction, which removes its scene object. The spring trap changes its picture and
 * gives up its hitboxes in battle. The ball follows the model's position while it moves and keeps
 * its entry in the field's overlap map up to date.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a trap. In battle it is invisible until an attacker comes near.</summary>
public class TrapSpriteComponent : AttackRangeSpriteComponent
{
    protected Trap trap = null!;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        trap = (Trap)MapElement!;
        // A trap that isn't completed stays visible even in battle.
        var isVisible = IsPeaceful || !trap.IsCompleted();
        buildingSpriteRenderer?.SceneObject.SetActive(isVisible);
        trap.ExplodeObservers += OnExplode;
        trap.ShowObservers += OnShow;
        if (isVisible)
            return;
        // Only a hidden trap needs these two: one reveals it, the other removes its object.
        trap.TrapTouchedObservers += OnTrapTouched;
        trap.DestroyObservers += OnTrapDestroyed;
    }

    protected override void OnDestroyInternal()
    {
        base.OnDestroyInternal();
        if (trap == null!)
            return;
        trap.ExplodeObservers -= OnExplode;
        trap.ShowObservers -= OnShow;
        // These two may never have been attached; removing a handler that isn't there does
        // nothing.
        trap.TrapTouchedObservers -= OnTrapTouched;
        trap.DestroyObservers -= OnTrapDestroyed;
    }

    private void OnTrapTouched()
    {
        MapElementComponent?.StartAnimation();
        buildingSpriteRenderer?.SceneObject.SetActive(true);
    }

    private void OnShow(bool isBreak)
    {
        SoundManager.PlayBuildingSE(trap, BuildingSEType.Show);
        if (isBreak)
            SoundManager.PlayBuildingSE(trap, BuildingSEType.Annul);
    }

    private void OnExplode()
    {
        // These two types play no attack sound from here.
        if (trap.MapType is not (MapType.TeslaTrap or MapType.TeslaTower))
            SoundManager.PlayBuildingSE(trap, BuildingSEType.Attack);
    }

    /// <summary>Can be called by animations of traps, but none does at present.</summary>
    public void OnImpact() => SoundManager.PlayBuildingSE(trap, BuildingSEType.Impact);

    private void OnTrapDestroyed() => Scene.Destroy(SceneObject);
}

/// <summary>Shows a flat trap. In battle it is drawn below buildings and units.</summary>
public class TovariTrapSpringSpriteComponent : TrapSpriteComponent
{
    /// <summary>Contains two frames: closed and open.</summary>
    [TemplateField] private AnimationBuildingSpriteData buildingSprite;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        forceFloor = !IsPeaceful;
        if (!forceFloor)
            return;
        // Comes before HitboxData is cleared, because the field is given this component to
        // unregister.
        mapElementComponent.FieldComponent!.UnregisterHitboxes(this, trap.MapPosition);
        HitboxData = null;
        buildingSpriteRenderer!.Sprite = buildingSprite.Animation.Sequence[1].Parts[0];
    }
}

/// <summary>Shows a ball that rolls over the field, in front of some buildings and behind others.</summary>
public class TovariTrapBallSpriteComponent : TrapSpriteComponent
{
    [TemplateField] private AnimationBuildingSpriteData trapSprite;

    /// <summary>
    /// Last valid direction, 0 at first. It picks the picture while GetDirection returns a negative
    /// number.
    /// </summary>
    private int oldDir;
    /// <summary>
    /// The map position under which the ball is entered in the overlap map, needed to move it from
    /// there.
    /// </summary>
    private int prevPos = -1;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        // Reads the parameter, because trap is set only after the base part of Initialize has
        // returned.
        prevPos = ((TrapBall)mapElement).GetBallMapPosition();
    }

    /// <summary>
    /// The pattern also fails while trap is null, so the base centre is used until then and
    /// whenever the ball rests.
    /// </summary>
    protected override VectorFixedPoint2 GetCenter(MapElementComponent view)
        => trap is TrapBall { IsMoving: true } ball ? ball.Position3d.ToVector2dRemoveY() : base.GetCenter(view);

    protected override void UpdateInternal()
    {
        if (IsPeaceful || trap is not TrapBall { IsMoving: true } ball || !ball.IsCompleted() || !buildingSpriteRenderer!.SceneObject.ActiveSelf)
            return;
        if (ball.GetDirection() is var direction and >= 0)
            oldDir = direction;
        // The map is touched only when the ball reaches another position; prevPos must change
        // along with it, or the next move would start from the wrong entry.
        if (ball.GetBallMapPosition() is var position && position != prevPos)
        {
            Move(MapElementComponent!.FieldComponent!.PotentialOverlapMap, prevPos, position);
            prevPos = position;
        }
        // The frame follows the global clock, not the start of the roll: at 1.25 s it is the one
        // for 1250 ms.
        buildingSpriteRenderer.Sprite = trapSprite.Animation.GetPartsByTimeMs((int)(Time.Now * 1000))[oldDir];
    }
}
