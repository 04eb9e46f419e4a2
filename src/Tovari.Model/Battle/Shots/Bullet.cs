/*
 * Turns the arrival of a straight movement into hit notifications. The constructor subscribes
 * OnHit to the goal event, which then informs the observers of the shell and those of the target
 * element.
 */
namespace Tovari;

/// <summary>A projectile that flies straight and hits its target on arrival.</summary>
public class Bullet : StraightMove, IShell
{
    public Bullet(Field field, Trajectory trajectory, FixedPoint bulletSpeed)
        : base(field, trajectory.From, trajectory.To, bulletSpeed, false)
    {
        (TargetElement, OwnerElement) = (trajectory.TargetElement, trajectory.OwnerElement);
        GoalObservers += OnHit;
    }

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public FieldElement? TargetElement { get; }

    public FieldElement? OwnerElement { get; }

    public bool MuteSE => false;

    private void OnHit()
    {
        // Unsubscribed before the handlers run, so that a repeated goal event can't report a
        // second hit.
        GoalObservers -= OnHit;
        HitObservers.Execute(this);
        if (TargetElement != null)
            HitElemObservers.Execute(TargetElement);
    }
}
