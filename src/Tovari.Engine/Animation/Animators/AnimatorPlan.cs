namespace Tovari.Engine;

/// <summary>
/// States, transitions, parameters and clips as written in one file. Any number of animators and clip players share it.
/// </summary>
public sealed class AnimatorPlan
{
    private readonly HashSet<string> reported = [];

    internal AnimatorPlan(string name) => Name = name;

    public string Name { get; }

    internal List<AnimatorParameter> Parameters { get; } = [];

    /// <summary>The first one is where the machine begins.</summary>
    internal List<PlannedState> States { get; } = [];

    /// <summary>Looked at in every state, before its own.</summary>
    internal List<PlannedTransition> FromAnyState { get; } = [];

    /// <summary>What hears of all states.</summary>
    internal List<TemplateValue> Behaviours { get; } = [];

    internal Dictionary<string, AnimationClip> Clips { get; } = new(StringComparer.Ordinal);

    /// <summary>Reads a plan from its text; mistakes come as a <see cref="ContentException"/> with file and line.</summary>
    public static AnimatorPlan Parse(string text, string file = "animator") => AnimatorBinder.Bind(SourceReader.Read(file, text), file);

    public AnimationClip? FindClip(string name) => Clips.GetValueOrDefault(name);

    internal int FindParameter(string name) => Parameters.FindIndex(p => p.Name == name);

    /// <summary>By the state's name, or that with the layer before it.</summary>
    internal PlannedState? FindState(string name) => States.Find(s => s.Name == name || s.FullName == name);

    /// <summary>Templates may lack what code asks for; one line for each such name is enough.</summary>
    internal void RemarkOnce(string text)
    {
        if (reported.Add(text))
            DebugLog.Remark($"{Name}: {text}");
    }
}
