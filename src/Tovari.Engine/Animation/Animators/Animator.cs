using System.Text;

namespace Tovari.Engine;

/// <summary>
/// Plays the states of its plan. Switched off it keeps its state and parameters; after its object was inactive it begins
/// anew. Its first step comes in the animation stage after the code that made it, or at the end of the one in which that runs.
/// </summary>
public sealed partial class Animator : Component
{
    /// <summary>There is one layer; code names states with it.</summary>
    public const string LayerName = "Base Layer";

    private AnimatorPlan? plan;

    /// <summary>How often the object had rested when the machine was last made ready; below 0 asks for it anew.</summary>
    private int seenRests = -1;

    public AnimatorPlan? Plan
    {
        get => plan;
        set => (plan, seenRests) = (value, -1);
    }

    public float Speed { get; set; } = 1;

    public bool IgnoreTimeScale { get; set; }

    /// <summary>A number for a state's name that is the same in every run.</summary>
    public static int HashOf(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in Encoding.UTF8.GetBytes(name))
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    /// <summary>Goes back to the first state and the parameters' first values, and looks for its objects anew.</summary>
    public void Rebind()
    {
        seenRests = SceneObject.Rests;
        values = plan == null ? [] : [.. plan.Parameters.Select(p => p.Start)];
        runs = plan == null ? [] : new ClipRun?[plan.States.Count];
        behaviours = null;
        (leaving, entersMachine, hasLeft) = (null, true, false);
        Begin(plan?.States.FirstOrDefault(), 0);
    }

    /// <summary>
    /// Calls every component on the animator's object that has the interface, is switched on and still exists at its turn.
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
    /// A component that is switched off hears nothing of its object, so the object's rests are counted and made up for
    /// before the next use. What is set on an inactive animator thus counts for its next life.
    /// </summary>
    private void CatchUp()
    {
        if (seenRests != SceneObject.Rests)
            Rebind();
    }
}
