namespace Tovari.Engine;

/// <summary>The states, transitions, parameters and clips of one animator file. Shared by all animators and clip players that use it.</summary>
public sealed class AnimatorDefinition
{
    private readonly HashSet<string> loggedTexts = [];

    internal AnimatorDefinition(string name) => Name = name;

    public string Name { get; }

    internal List<AnimatorParameter> Parameters { get; } = [];

    /// <summary>The machine starts in the first state.</summary>
    internal List<StateDefinition> States { get; } = [];

    /// <summary>Transitions that don't belong to a single state. Tested before those of the current state.</summary>
    internal List<TransitionDefinition> AnyStateTransitions { get; } = [];

    /// <summary>Behaviours that are called for all states, and when the machine is entered or exited.</summary>
    internal List<TemplateValue> Behaviours { get; } = [];

    internal Dictionary<string, AnimationClip> Clips { get; } = new(StringComparer.Ordinal);

    /// <summary>Parses an animator file. Throws a <see cref="ContentException"/> with file and line for mistakes.</summary>
    public static AnimatorDefinition Parse(string text, string file = "animator") => AnimatorBinder.Bind(SourceReader.Read(file, text), file);

    public AnimationClip? FindClip(string name) => Clips.GetValueOrDefault(name);

    internal int FindParameterIndex(string name) => Parameters.FindIndex(p => p.Name == name);

    /// <summary>Finds a state by its name, with or without the layer.</summary>
    internal StateDefinition? FindState(string name) => States.Find(s => s.Name == name || s.FullName == name);

    /// <summary>Logs each text only once, because code may use the same unknown name in every frame.</summary>
    internal void WarnOnce(string text)
    {
        if (loggedTexts.Add(text))
            DebugLog.LogEngineWarning($"{Name}: {text}");
    }
}
