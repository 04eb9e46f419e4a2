using Tovari.Engine;

namespace Tovari;

/// <summary>A trap. In battle nobody sees it before it is touched.</summary>
public class TrapSpriteComponent : AttackRangeSpriteComponent
{
    protected Trap trap = null!;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        trap = (Trap)MapElement!;
        var isVisible = IsPeaceful || !trap.IsCompleted();
        buildingSpriteRenderer?.SceneObject.SetActive(isVisible);
        trap.ExplodeObservers += OnExplode;
        trap.ShowObservers += OnShow;
        if (isVisible)
            return;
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
        if (trap.MapType is not (MapType.TeslaTrap or MapType.TeslaTower))
            SoundManager.PlayBuildingSE(trap, BuildingSEType.Attack);
    }

    private void OnTrapDestroyed() => Scene.Destroy(SceneObject);
}

/// <summary>Lies flat: once armed it is in nobody's way.</summary>
public class TovariTrapSpringSpriteComponent : TrapSpriteComponent
{
    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        forceFloor = !IsPeaceful;
        if (forceFloor)
            HitboxData = null;
    }
}

/// <summary>A ball that rolls over the field, past and behind buildings.</summary>
public class TovariTrapBallSpriteComponent : TrapSpriteComponent
{
    private int prevPos = -1;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        prevPos = ((TrapBall)mapElement).GetBallMapPosition();
    }

    protected override void UpdateInternal()
    {
        if (IsPeaceful || trap is not TrapBall { IsMoving: true } ball || ball.GetBallMapPosition() is var position && position == prevPos)
            return;
        Move(MapElementComponent!.FieldComponent!.PotentialOverlapMap, prevPos, position);
        prevPos = position;
    }
}
