using Tovari.Engine;

namespace Tovari;

/// <summary>Switches the animator's object off when its machine is left, for effects that are over then.</summary>
public class InactiveAfterExitStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.SceneObject.SetActive(false);
}
