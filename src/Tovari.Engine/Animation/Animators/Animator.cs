using System.Text;

namespace Tovari.Engine;

/// <summary>
/// A state machine that plays the clips of its <see cref="Plan"/>. Disabling it keeps its state and parameters; deactivating its object resets them.
/// A new animator enters its first state in the animation stage of a frame, not immediately.
/// </summary>
public sealed partial class Animator : Component
{
    /// <summary>The name of an animator's only layer. Names of states can begin with it: "Base Layer.Name".</summary>
    public const string LayerName = "Base Layer";

    private AnimatorDefinition? plan;

    /// <summary>Value of <see cref="SceneObject.DeactivationCount"/> at the last <see cref="Rebind"/>; -1 to rebind before the next use.</summary>
    private int lastDeactivationCount = -1;

    /// <summary>The animator file to play; null for none. Setting it resets state and parameters before the next use.</summary>
    public AnimatorDefinition? Plan
    {
        get => plan;
        set => (plan, lastDeactivationCount) = (value, -1);
    }

    public float Speed { get; set; } = 1;

    public bool IgnoreTimeScale { get; set; }

    /// <summary>Returns the FNV-1a hash of a state's name. Unlike <see cref="string.GetHashCode()"/>, it is the same in every run.</summary>
    public static int GetStateHash(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in Encoding.UTF8.GetBytes(name))
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    /// <summary>Resets state and parameters. The animated objects are looked up again when their clips play next.</summary>
    public void Rebind()
    {
        lastDeactivationCount = SceneObject.DeactivationCount;
        parameterValues = plan == null ? [] : [.. plan.Parameters.Select(p => p.InitialValue)];
        playbacks = plan == null ? [] : new ClipPlayback?[plan.States.Count];
        behaviours = null;
        (stateToExit, isMachineEnterPending, hasExitedMachine) = (null, true, false);
        SetState(plan?.States.FirstOrDefault(), 0);
    }

    /// <summary>
    /// Runs an action for each enabled component of the animator's object that implements <typeparamref name="T"/>. Skips components that are
    /// destroyed meanwhile.
    /// </summary>
    public void Send<T>(Action<T> message) where T : class
    {
        foreach (var target in SceneObject.GetComponents<T>())
        {
            if (target is Component { Enabled: true } component && component.Exists())
                Guard.Run(target, message);
        }
    }

    protected override void OnEnable() => World.Module<AnimationRunner>().Add(this);

    protected override void OnDisable() => World.Module<AnimationRunner>().Remove(this);

    /// <summary>
    /// Resets the animator if it has a new plan, or if its object was deactivated since the last use. Compares a counter, because disabled components
    /// aren't notified. Parameters that are set while the object is inactive are kept when it becomes active.
    /// </summary>
    private void RebindIfNeeded()
    {
        if (lastDeactivationCount != SceneObject.DeactivationCount)
            Rebind();
    }
}
