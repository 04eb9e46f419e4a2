using Tovari.Engine;

namespace Tovari;

public interface IMissionPlanEventHandler
{
    void OnStateMachineExit();
}

public interface IMissionClearEventHandler
{
    void OnStateMachineExit();

    void StartBattleResult();
}

/// <summary>Reports the end of the animation for a new raid map.</summary>
public class MissionPlanStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.Send<IMissionPlanEventHandler>(static it => it.OnStateMachineExit());
}

/// <summary>Reports the progress of the animation for the final attack on the boss.</summary>
public class MissionClearStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        animator.SetBool("Transition", false);
        if (state.HasName("mission_clear_result"))
            animator.Send<IMissionClearEventHandler>(static it => it.StartBattleResult());
    }

    public override void OnMachineExit(Animator animator) => animator.Send<IMissionClearEventHandler>(static it => it.OnStateMachineExit());
}
