using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets a picture fly with a projectile. It leaves from the barrel that is seen, and lands where the projectile does.</summary>
public class ShellComponent : UpdatableMonoBehaviour
{
    private FieldComponent? fieldComponent;
    private IShell? shell;
    private Vector3 diffPosition;
    private int launchTime;
    private bool isTurning;

    private int GameTime => fieldComponent!.Field.Scheduler?.GameTime ?? 0;

    /// <param name="barrel">Where it is seen to start; null for where it does.</param>
    public void Initialize(FieldComponent fieldComponent, IShell shell, Vector3? barrel, bool isTurning)
    {
        Clear();
        (this.fieldComponent, this.shell, this.isTurning) = (fieldComponent, shell, isTurning);
        var start = fieldComponent.GetWorldPositionFromFixedPointPosition(shell.Position3d);
        diffPosition = barrel is { } place ? place - start : Vector3.Zero;
        launchTime = GameTime;
        ((IDestroyable)shell).DestroyObservers += DestroyShell;
        Transform.Position = start + diffPosition;
        if (isTurning)
            Transform.LookAt(fieldComponent.GetWorldPositionFromFixedPointPosition(shell.Position3d + shell.Velocity) + diffPosition);
    }

    public override void FastUpdate()
    {
        if (shell == null || !fieldComponent.Exists())
            return;
        var flown = shell.LifeTime < 1 ? 1 : Math.Min((float)(GameTime - launchTime) / shell.LifeTime, 1);
        var place = fieldComponent!.GetWorldPositionFromFixedPointPosition(shell.Position3d) + diffPosition * (1 - flown);
        if (isTurning && shell is Missile missile)
            Transform.LookAt(fieldComponent.GetWorldPositionFromFixedPointPosition(missile.FacingPosition));
        else if (isTurning && place != Transform.Position)
            Transform.LookAt(place);
        Transform.Position = place;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Clear();
    }

    private void DestroyShell()
    {
        Clear();
        FXPool.ReleaseInstance(SceneObject);
    }

    private void Clear()
    {
        if (shell is IDestroyable target)
            target.DestroyObservers -= DestroyShell;
        shell = null;
    }
}
