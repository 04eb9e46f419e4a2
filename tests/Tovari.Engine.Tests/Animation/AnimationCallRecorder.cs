namespace Tovari.Engine.Tests;

public interface IAnimationCallListener
{
    void Record(string word);
}

/// <summary>Records calls by animation clips and state behaviours, and lets a test run code during them.</summary>
public sealed class AnimationCallRecorder : Component, IAnimationCallListener
{
    public List<string> Calls { get; } = [];

    /// <summary>Code that runs during each recorded call. The argument is the recorded text, such as "ring".</summary>
    public Action<string>? RunInCall { get; set; }

    /// <summary>Clips animate this property, <see cref="Tint"/> and <see cref="Word"/>.</summary>
    public float Glow { get; set; }

    public Color Tint { get; set; } = Color.White;

    public string Word { get; set; } = "";

    /// <summary>Returns and clears the recorded calls.</summary>
    public string TakeCalls()
    {
        var text = string.Join(" ", Calls);
        Calls.Clear();
        return text;
    }

    public void Record(string word)
    {
        Calls.Add(word);
        RunInCall?.Invoke(word);
    }

    private void Ring() => Record("ring");

    private void Count(int number) => Record($"count{number}");
}

/// <summary>
/// Reports calls of its hooks to the animator's <see cref="AnimationCallRecorder"/>, but OnStateUpdate only if <see cref="Updates"/> is set.
/// </summary>
public sealed class HookReporter : StateBehaviour
{
    /// <summary>Prefix of the words that this behaviour reports.</summary>
    public string Mark { get; set; } = "";

    public bool Updates { get; set; }

    /// <summary>Name of the bool parameter that is reset when a state is entered; empty for none.</summary>
    public string Resets { get; set; } = "";

    public override void OnMachineEnter(Animator animator) => Report(animator, "machine+");

    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        if (Resets.Length > 0)
            animator.SetBool(Resets, false);
        Report(animator, NameOf(state) + "+");
    }

    public override void OnStateUpdate(Animator animator, AnimatorState state)
    {
        if (Updates)
            Report(animator, FormattableString.Invariant($"{NameOf(state)}={state.NormalizedTime:0.##}"));
    }

    public override void OnStateExit(Animator animator, AnimatorState state) => Report(animator, NameOf(state) + "-");

    public override void OnMachineExit(Animator animator) => Report(animator, "machine-");

    private static string NameOf(AnimatorState state) => new[] { "A", "B", "C" }.First(n => state.HasName("Base Layer." + n));

    private void Report(Animator animator, string word) => animator.Send<IAnimationCallListener>(a => a.Record(Mark + word));
}
