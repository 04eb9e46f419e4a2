namespace Tovari.Engine;

/// <summary>
/// Code that an animator calls when it enters, updates and exits states. An animator file contains a behaviour either directly in its root element,
/// for all states, or in one state. Each animator has its own instance. Hooks may deactivate or destroy the animator's object; no further hooks are
/// called then.
/// </summary>
public abstract class StateBehaviour
{
    /// <summary>
    /// Called before the machine enters a state at the start, after a reset, and when <see cref="Animator.Play"/> restarts an exited
    /// machine. Not called on behaviours of a single state.
    /// </summary>
    public virtual void OnMachineEnter(Animator animator)
    {
    }

    /// <summary>
    /// Called when the state has been entered. Transitions are tested again in the next frame, so this method can reset a parameter before it causes
    /// another transition.
    /// </summary>
    public virtual void OnStateEnter(Animator animator, AnimatorState state)
    {
    }

    /// <summary>Called once per frame, but not yet in the frame in which the state was entered.</summary>
    public virtual void OnStateUpdate(Animator animator, AnimatorState state)
    {
    }

    /// <summary>Called after the next state has been entered, or when a transition exits the machine.</summary>
    public virtual void OnStateExit(Animator animator, AnimatorState state)
    {
    }

    /// <summary>
    /// Called when a transition exits the machine, which then does nothing until <see cref="Animator.Play"/> is called or the animator is reset. Not
    /// called on behaviours of a single state.
    /// </summary>
    public virtual void OnMachineExit(Animator animator)
    {
    }
}
