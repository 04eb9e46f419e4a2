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

/// <summary>Tells that the flag over a new map has flown.</summary>
public class MissionPlanStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.Send<IMissionPlanEventHandler>(static it => it.OnStateMachineExit());
}

/// <summary>Tells how far the end of a map has come.</summary>
public class MissionClearStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        animator.SetBool("Transition", false);
        if (state.IsName("mission_clear_result"))
            animator.Send<IMissionClearEventHandler>(static it => it.StartBattleResult());
    }

    public override void OnMachineExit(Animator animator) => animator.Send<IMissionClearEventHandler>(static it => it.OnStateMachineExit());
}
