using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Moves an effect together with a projectile.</summary>
public class ShellComponent : UpdatableMonoBehaviour
{
    private FieldComponent? fieldComponent;
    private MapElement? owner;

    /// <summary>Additional offset from the projectile to the effect at the launch. During the flight, this offset decreases to zero.</summary>
    private Vector3 diffPosition;

    private int launchTime;

    /// <summary>
    /// Expected duration of the whole flight, in frames of the simulation. Stored because <see cref="IShell.LifeTime"/> of some projectiles decreases
    /// during the flight.
    /// </summary>
    private int lifeTime;

    private bool isRotateToDirection;

    public IShell? Shell { get; private set; }

    /// <summary>Offset from the projectile to the effect, which stays the same during the whole flight.</summary>
    public Vector3 Offset { get; private set; }

    public Vector3 Position => Transform.Position;

    /// <summary>Whether the effect no longer follows a projectile.</summary>
    public bool IsDestroyed => Shell == null;

    private int GameTime => fieldComponent!.Field.Scheduler?.GameTime ?? 0;

    private Vector3 VisiblePosition
    {
        get
        {
            var remainingShare = lifeTime < 1 ? 0 : 1 - (float)(GameTime - launchTime) / lifeTime;
            return fieldComponent!.GetWorldPositionFromFixedPointPosition(Shell!.Position3d) + Offset + diffPosition * remainingShare;
        }
    }

    public void Initialize(FieldComponent fieldComponent, MapElementComponent mapElementComponent, IShell shell, Vector3 offset, Vector3 diffPosition)
    {
        Clear();
        (this.fieldComponent, owner, Shell) = (fieldComponent, mapElementComponent.MapElement, shell);
        (Offset, this.diffPosition, launchTime, lifeTime) = (offset, diffPosition, GameTime, shell.LifeTime);
        isRotateToDirection = BuildingData.GetOrDefault(owner!).TurnsInFlight;
        shell.HitObservers += OnHit;
        ((IDestroyable)shell).DestroyObservers += DestroyShell;
        Transform.Position = fieldComponent.GetWorldPositionFromFixedPointPosition(shell.Position3d) + offset + diffPosition;
        if (isRotateToDirection)
            Transform.LookAt(fieldComponent.GetWorldPositionFromFixedPointPosition(shell.Position3d + shell.Velocity));
    }

    public override void FastUpdate()
    {
        if (Shell == null || !fieldComponent.Exists())
            return;
        var position = VisiblePosition;
        if (isRotateToDirection && Shell is Missile missile)
            Transform.LookAt(fieldComponent!.GetWorldPositionFromFixedPointPosition(missile.FacingPosition));
        else if (isRotateToDirection && position != Transform.Position)
            Transform.LookAt(position);
        Transform.Position = position;
    }

    protected override void OnUpdate()
    {
        // Removes the effect when the battle is over. Otherwise it would stay in the air.
        if (Shell != null && fieldComponent.Exists() && fieldComponent!.Field.BattlePlayer is { BattleStatus.IsBattleOver: true })
            DestroyShell();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Clear();
    }

    private void OnHit(IShell landed)
    {
        // Updates the position before the effect of the impact is created there.
        FastUpdate();
        SoundManager.PlayBuildingSE(owner!, BuildingSEType.Impact);
    }

    private void DestroyShell()
    {
        Clear();
        FXPool.ReleaseInstance(SceneObject);
    }

    private void Clear()
    {
        if (Shell == null)
            return;
        Shell.HitObservers -= OnHit;
        ((IDestroyable)Shell).DestroyObservers -= DestroyShell;
        Shell = null;
    }
}
