using Tovari.Engine;

namespace Tovari;

/// <summary>Deactivates the animator's object when its state machine is left, for effects that are over then.</summary>
public class InactiveAfterExitStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.SceneObject.SetActive(false);
}
