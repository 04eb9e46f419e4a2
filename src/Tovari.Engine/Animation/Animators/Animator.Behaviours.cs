namespace Tovari.Engine;

public sealed partial class Animator
{
    private static readonly Action<StateBehaviour, Animator, AnimatorState> CallMachineEnter = static (b, a, _) => b.OnMachineEnter(a);
    private static readonly Action<StateBehaviour, Animator, AnimatorState> CallStateEnter = static (b, a, s) => b.OnStateEnter(a, s);
    private static readonly Action<StateBehaviour, Animator, AnimatorState> CallStateUpdate = static (b, a, s) => b.OnStateUpdate(a, s);
    private static readonly Action<StateBehaviour, Animator, AnimatorState> CallStateExit = static (b, a, s) => b.OnStateExit(a, s);
    private static readonly Action<StateBehaviour, Animator, AnimatorState> CallMachineExit = static (b, a, _) => b.OnMachineExit(a);

    /// <summary>The behaviours of the whole machine at index 0, then those of each state.</summary>
    private StateBehaviour[][]? behaviours;

    /// <summary>
    /// Calls a hook of the machine's behaviours and then, unless the state is null, of the state's behaviours. Returns false as soon as a state is
    /// started, or the object is deactivated or destroyed.
    /// </summary>
    private bool CallBehaviours(Action<StateBehaviour, Animator, AnimatorState> hook, StateDefinition? state, int startVersion)
    {
        behaviours ??= [CreateBehaviours(plan!.Behaviours), .. plan.States.Select(s => CreateBehaviours(s.Behaviours))];
        var info = state == null || playbacks[state.Index] == null ? default : CreateAnimatorState(state, playbacks[state.Index]!.Time);
        return CallBehaviours(behaviours[0], hook, info, startVersion) && (state == null || CallBehaviours(behaviours[state.Index + 1], hook, info, startVersion));
    }

    private bool CallBehaviours(StateBehaviour[] targets, Action<StateBehaviour, Animator, AnimatorState> hook, AnimatorState info, int startVersion)
    {
        foreach (var behaviour in targets)
        {
            Guard.Run((behaviour, hook, animator: this, info), static x => x.hook(x.behaviour, x.animator, x.info));
            if (!IsUnchangedSince(startVersion))
                return false;
        }
        return true;
    }

    private static StateBehaviour[] CreateBehaviours(List<TemplateValue> from) => [.. from.Select(b => (StateBehaviour)b.Make([])!)];
}
