namespace Tovari;

/// <summary>A scene of the story, from its first step to its last.</summary>
public sealed record Scenario(string Label, int Line, IReadOnlyList<ScenarioStep> Steps);

/// <summary>What the scenes of one file are, and where its writer went wrong. Wrong lines are in no scene.</summary>
public sealed record ScenarioBook(IReadOnlyList<Scenario> Scenes, IReadOnlyList<ScenarioMistake> Mistakes);

/// <param name="Line">From 1.</param>
public sealed record ScenarioMistake(int Line, string Text);

public abstract record ScenarioStep
{
    /// <summary>Where it stands in its file, from 1.</summary>
    public int Line { get; init; }
}

/// <summary>What is read at a time.</summary>
/// <param name="Speaker">Empty where nobody speaks.</param>
public sealed record ScenarioPage(string Speaker, ScenarioMood Mood, string Text) : ScenarioStep;

public sealed record ScenarioPlace(string Name, ScenarioLight Light) : ScenarioStep;

/// <param name="Label">Empty for silence.</param>
public sealed record ScenarioSound(ScenarioSoundGroup Group, string Label) : ScenarioStep;

/// <summary>Someone comes before he has anything to say.</summary>
/// <param name="Side">Null leaves him the free one.</param>
public sealed record ScenarioEntrance(string Speaker, ScenarioSide? Side) : ScenarioStep;

/// <param name="Speaker">Empty for everyone.</param>
public sealed record ScenarioExit(string Speaker) : ScenarioStep;

/// <summary>A picture that covers the scene until the player has seen it.</summary>
public sealed record ScenarioCard(string Name) : ScenarioStep;

public enum ScenarioMood
{
    Calm,
    Glad,
    Worry,
    Angry,
}

public enum ScenarioLight
{
    Day,
    Evening,
    Night,
}

public enum ScenarioSide
{
    Left,
    Right,
}

/// <summary>Of each group one sound is heard at a time.</summary>
public enum ScenarioSoundGroup
{
    Bgm,
    Ambience,
    Voice,
    Se,
}
