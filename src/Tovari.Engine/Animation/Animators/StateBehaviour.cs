namespace Tovari.Engine;

/// <summary>
/// Code that follows an animator, named in its plan. Directly in the plan it hears of every state, inside a state of that
/// one only. Each animator has its own. Hooks may close or destroy the animator's object: nothing is called after that.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnMachineEnter(Animator animator)
    {
    }

    /// <summary>The transitions of this frame are done, so a parameter that is reset here can't be used twice.</summary>
    public virtual void OnStateEnter(Animator animator, AnimatorState state)
    {
    }

    /// <summary>Once in every frame after the one of the entry.</summary>
    public virtual void OnStateUpdate(Animator animator, AnimatorState state)
    {
    }

    /// <summary>The next state has been entered by then.</summary>
    public virtual void OnStateExit(Animator animator, AnimatorState state)
    {
    }

    /// <summary>The machine was left through an exit. It stays left until someone plays a state.</summary>
    public virtual void OnMachineExit(Animator animator)
    {
    }
}
