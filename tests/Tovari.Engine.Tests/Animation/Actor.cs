/*
 * Turns what an animator does into short words that tests can compare as one text. Prompter, a
 * behaviour of states, sends a word for each hook through IHearsActor, and Actor appends it to its
 * list together with the words of its own methods. Tests read the words with Take and can act in
 * the middle of a call through During.
 */
namespace Tovari.Engine.Tests;

public interface IHearsActor
{
    void Hear(string word);
}

/// <summary>Records the calls of an animator's clips and behaviours, and lets a test run code during them.</summary>
public sealed class Actor : Component, IHearsActor
{
    public List<string> Heard { get; } = [];

    /// <summary>
    /// Runs after the word was added, so its code already finds the word in Heard.
    /// </summary>
    public Action<string>? During { get; set; }

    public float Glow { get; set; }

    public Color Tint { get; set; } = Color.White;

    public string Word { get; set; } = "";

    /// <summary>Returns and clears the recorded calls.</summary>
    public string Take()
    {
        var text = string.Join(" ", Heard);
        Heard.Clear();
        return text;
    }

    public void Hear(string word)
    {
        Heard.Add(word);
        During?.Invoke(word);
    }

    private void Ring() => Hear("ring");

    /// <summary>
    /// The number becomes part of the word: 3 gives "count3".
    /// </summary>
    private void Count(int number) => Hear($"count{number}");
}

/// <summary>Reports every hook to the <see cref="Actor"/>.</summary>
public sealed class Prompter : StateBehaviour
{
    public string Mark { get; set; } = "";

    public bool Updates { get; set; }

    public string Resets { get; set; } = "";

    public override void OnMachineEnter(Animator animator) => Tell(animator, "machine+");

    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        // Resets the parameter before the word is sent, so code in During already sees false.
        if (Resets.Length > 0)
            animator.SetBool(Resets, false);
        Tell(animator, NameOf(state) + "+");
    }

    public override void OnStateUpdate(Animator animator, AnimatorState state)
    {
        // Gives at most two decimals with a point in every culture, for example "A=0.5".
        if (Updates)
            Tell(animator, FormattableString.Invariant($"{NameOf(state)}={state.NormalizedTime:0.##}"));
    }

    public override void OnStateExit(Animator animator, AnimatorState state) => Tell(animator, NameOf(state) + "-");

    public override void OnMachineExit(Animator animator) => Tell(animator, "machine-");

    /// <summary>
    /// Throws for a state other than A, B or C in the base layer.
    /// </summary>
    private static string NameOf(AnimatorState state) => new[] { "A", "B", "C" }.First(n => state.IsName("Base Layer." + n));

    /// <summary>
    /// The mark tells several behaviours apart: with the mark "x", entering A gives "xA+".
    /// </summary>
    private void Tell(Animator animator, string word) => animator.Send<IHearsActor>(a => a.Hear(Mark + word));
}
