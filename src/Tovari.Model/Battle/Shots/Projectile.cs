/*
 * Launch puts LogicUpdate on the field's scheduler. From then on a subclass advances position,
 * velocity and timeToTarget there, and calls Hit when the flight is over. Hit reports the impact,
 * while Cancel ends the flight without one; both take the task off the scheduler and raise
 * DestroyObservers.
 */
namespace Tovari;

/// <summary>Base class of projectiles that fly in an arc. They move once per frame from the launch until they land or are cancelled.</summary>
public abstract class Projectile(Field field, FieldElement? ownerElement, FieldElement? targetElement) : IShell, IDestroyable
{
    protected VectorFixedPoint3 position;
    protected VectorFixedPoint3 velocity;
    protected int timeToTarget;
    private bool launched;

    public event Action? DestroyObservers;

    public ActionWrapper<IShell> HitObservers { get; set; } = new();

    public ActionWrapper<FieldElement> HitElemObservers { get; set; } = new();

    public VectorFixedPoint3 Position3d => position;

    public VectorFixedPoint3 Velocity => velocity;

    public FieldElement? TargetElement { get; set; } = targetElement;

    public FieldElement? OwnerElement { get; set; } = ownerElement;

    public int LifeTime => timeToTarget;

    public virtual bool MuteSE => false;

    public void Launch()
    {
        if (launched)
            return;
        launched = true;
        field.Scheduler!.AddTask(1, LogicUpdate);
    }

    public void Cancel()
    {
        if (launched)
            field.SafeRemoveTask(LogicUpdate);
        // Hit leaves the flag set, so a projectile that has landed ignores Launch, whereas a
        // cancelled one can be launched again.
        launched = false;
        DestroyObservers?.Invoke();
    }

    protected abstract void LogicUpdate();

    protected void Hit()
    {
        HitObservers.Execute(this);
        // Read after HitObservers has run, so a handler that replaces or clears the target decides
        // who is reported here.
        if (TargetElement != null)
            HitElemObservers.Execute(TargetElement);
        field.SafeRemoveTask(LogicUpdate);
        DestroyObservers?.Invoke();
    }
}
