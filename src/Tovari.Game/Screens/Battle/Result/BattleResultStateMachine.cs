using Tovari.Engine;

namespace Tovari;

public interface IBattleResultUIViewEventHandler
{
    void OnStateMachineExit();

    void StartExperienceGauge();

    void EndExperienceGauge();

    /// <summary>Called when the loot and the rewards begin to replace the team on the screen.</summary>
    void StartSwitchingAnimation();

    void StartAcquiredResources();

    void StartGetReward();

    /// <summary>Called when all rewards have been revealed. The next click leaves the screen.</summary>
    void StartGetReward2();
}

/// <summary>Notifies the result screen when its animator reaches the next phase or exits.</summary>
public class BattleResultStateMachine : StateBehaviour
{
    /// <summary>Whether <see cref="OnStateUpdate"/> has already handled the end of the current state's clip.</summary>
    private bool calledExecuteEvents;

    public override void OnMachineEnter(Animator animator) => Reset(animator);

    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        Reset(animator);
        if (state.HasName("BattleResult_1_Experience"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartExperienceGauge());
        else if (state.HasName("BattleResult_1_Experience_End"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.EndExperienceGauge());
        else if (state.HasName("BattleResult_2"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartSwitchingAnimation());
        else if (state.HasName("BattleResult_3"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartAcquiredResources());
        else if (state.HasName("BattleResult_4"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartGetReward());
        else if (state.HasName("BattleResult_5"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartGetReward2());
    }

    public override void OnStateUpdate(Animator animator, AnimatorState state)
    {
        if (calledExecuteEvents || state.NormalizedTime < 1)
            return;
        calledExecuteEvents = true;
        if (state.HasName("BattleResult_1_Win") || state.HasName("BattleResult_1_Lose"))
            animator.Send<IBattleResultUIViewEventHandler>(static it => it.StartExperienceGauge());
    }

    public override void OnMachineExit(Animator animator) => animator.Send<IBattleResultUIViewEventHandler>(static it => it.OnStateMachineExit());

    private void Reset(Animator animator)
    {
        animator.SetBool("Skip", false);
        animator.SetBool("Transition", false);
        calledExecuteEvents = false;
    }
}
