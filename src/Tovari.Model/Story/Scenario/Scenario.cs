namespace Tovari;

/// <summary>A scene of the story.</summary>
public sealed record Scenario(string Label, int Line, IReadOnlyList<ScenarioStep> Steps);

/// <summary>The scenes of one file, and the mistakes in it. Lines with mistakes aren't part of any scene.</summary>
public sealed record ScenarioParseResult(IReadOnlyList<Scenario> Scenes, IReadOnlyList<ScenarioMistake> Mistakes);

/// <param name="Line">The line number, from 1.</param>
public sealed record ScenarioMistake(int Line, string Text);

public abstract record ScenarioStep
{
    /// <summary>The line number in the file, from 1.</summary>
    public int Line { get; init; }
}

/// <summary>The text that is displayed until the scene continues.</summary>
/// <param name="Speaker">Empty if nobody speaks.</param>
public sealed record ScenarioPage(string Speaker, ScenarioMood Mood, string Text) : ScenarioStep;

public sealed record ScenarioPlace(string Name, ScenarioLight Light) : ScenarioStep;

/// <param name="Label">Empty to stop the sound.</param>
public sealed record ScenarioSound(ScenarioSoundGroup Group, string Label) : ScenarioStep;

/// <summary>Shows a character before he speaks.</summary>
/// <param name="Side">Null to choose the side automatically.</param>
public sealed record ScenarioEntrance(string Speaker, ScenarioSide? Side) : ScenarioStep;

/// <param name="Speaker">Empty for everyone.</param>
public sealed record ScenarioExit(string Speaker) : ScenarioStep;

/// <summary>A full-screen picture that is displayed until the scene continues.</summary>
public sealed record ScenarioPicture(string Name) : ScenarioStep;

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

/// <summary>A new sound stops the previous one of its group.</summary>
public enum ScenarioSoundGroup
{
    Bgm,
    Ambience,
    Voice,
    Se,
}
