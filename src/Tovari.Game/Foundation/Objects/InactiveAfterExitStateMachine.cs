using Tovari.Engine;

namespace Tovari;

/// <summary>Deactivates the object of an animator when its state machine exits.</summary>
public class InactiveAfterExitStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.SceneObject.SetActive(false);
}
