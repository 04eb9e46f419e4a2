namespace Tovari;

/// <summary>
/// Parses the text files of scenes. Most lines are pages, written "name: text". Used by the content builder to check the files, and by the game to
/// play them.
/// </summary>
public static class ScenarioReader
{
    /// <summary>The maximum number of characters on a page.</summary>
    public const int MaxPageLength = 54;

    // Full-width signs are accepted, too, because Japanese keyboards type them.
    private static readonly char[] Colons = [':', '：'];

    /// <summary>The speaker's mood, by the sign after his name. Without a sign, he is calm.</summary>
    private static readonly Dictionary<char, ScenarioMood> Moods = new()
    {
        ['+'] = ScenarioMood.Glad, ['-'] = ScenarioMood.Worry, ['!'] = ScenarioMood.Angry,
        ['＋'] = ScenarioMood.Glad, ['－'] = ScenarioMood.Worry, ['！'] = ScenarioMood.Angry,
    };

    /// <summary>
    /// Parsers for stage directions, by the word after the @. Each receives the words that follow, and returns null if they are invalid.
    /// </summary>
    private static readonly Dictionary<string, Func<string[], ScenarioStep?>> StageDirectionParsers = new()
    {
        ["place"] = static words => words switch
        {
            [var name] => new ScenarioPlace(name, ScenarioLight.Day),
            [var name, var light] when TryParse<ScenarioLight>(light) is { } found => new ScenarioPlace(name, found),
            _ => null,
        },
        ["music"] = static words => CreateSound(ScenarioSoundGroup.Bgm, words, canStop: true),
        ["ambience"] = static words => CreateSound(ScenarioSoundGroup.Ambience, words, canStop: true),
        ["sound"] = static words => CreateSound(ScenarioSoundGroup.Se, words, canStop: false),
        ["voice"] = static words => CreateSound(ScenarioSoundGroup.Voice, words, canStop: false),
        ["enter"] = static words => words switch
        {
            [var name] => new ScenarioEntrance(name, null),
            [var name, var side] when TryParse<ScenarioSide>(side) is { } found => new ScenarioEntrance(name, found),
            _ => null,
        },
        ["leave"] = static words => words.Length <= 1 ? new ScenarioExit(words.FirstOrDefault("")) : null,
        ["card"] = static words => words is [var name] ? new ScenarioPicture(name) : null,
    };

    public static ScenarioParseResult Read(string text)
    {
        var scenes = new List<Scenario>();
        var mistakes = new List<ScenarioMistake>();
        List<ScenarioStep>? steps = null;
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.Trim().TrimStart('\uFEFF');
            if (line.Length == 0 || line[0] == '#')
                continue;
            if (line[0] == '[')
            {
                steps = [];
                scenes.Add(new Scenario(line.Trim('[', ']', ' '), number, steps));
            }
            else if (steps == null)
                mistakes.Add(new(number, "This line is outside of a scene. Begin each scene with its label, such as [story_101_a]"));
            else if ((line[0] == '@' ? ReadStageDirection(line[1..]) : ReadPage(line)) is var (step, mistake) && step != null)
                steps.Add(step with { Line = number });
            else
                mistakes.Add(new(number, mistake!));
        }
        return new(scenes, mistakes);
    }

    private static (ScenarioStep? Step, string? Mistake) ReadPage(string line)
    {
        if (line.IndexOfAny(Colons) is not (>= 0 and var colon))
            return (null, "This line has no colon. Write pages as \"name: text\", or as \": text\" if nobody speaks");
        var (speaker, text) = (line[..colon].TrimEnd(), line[(colon + 1)..].Trim());
        var mood = ScenarioMood.Calm;
        if (speaker.Length > 0 && Moods.TryGetValue(speaker[^1], out var found))
            (speaker, mood) = (speaker[..^1].TrimEnd(), found);
        if (text.Length is 0 or > MaxPageLength)
            return (null, $"This page has {text.Length} letters, but must have 1 to {MaxPageLength}");
        // The labels of the UI would interpret [ as the beginning of a colour code.
        return text.Contains('[') ? (null, "This page contains the character [, which isn't allowed in texts")
            : (new ScenarioPage(speaker, mood, text), null);
    }

    private static (ScenarioStep? Step, string? Mistake) ReadStageDirection(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || !StageDirectionParsers.TryGetValue(words[0], out var read))
            return (null, $"@{words.FirstOrDefault()} is unknown. Use one of @{string.Join(", @", StageDirectionParsers.Keys)}");
        return read(words[1..]) is { } step ? (step, null) : (null, $"The values after @{words[0]} are missing or invalid: \"{string.Join(' ', words[1..])}\"");
    }

    /// <param name="canStop">Whether the label may be missing. The scene then stops the sound of this group.</param>
    private static ScenarioSound? CreateSound(ScenarioSoundGroup group, string[] words, bool canStop)
        => words.Length == 1 || words.Length == 0 && canStop ? new ScenarioSound(group, words.FirstOrDefault("")) : null;

    /// <summary>Parses the name of an enum member. Numbers are refused, because Enum.TryParse would accept them as values.</summary>
    private static T? TryParse<T>(string word) where T : struct, Enum
        => char.IsLetter(word[0]) && Enum.TryParse<T>(word, ignoreCase: true, out var found) ? found : null;
}
