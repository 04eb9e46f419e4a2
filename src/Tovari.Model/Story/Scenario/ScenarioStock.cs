namespace Tovari;

/// <summary>Who can speak in scenes and what can be heard there, by the names that writers use.</summary>
public sealed class ScenarioStock
{
    public const string SPEAKERS_PATH = "Stories/Speakers.csv";
    public const string MUSIC_PATH = "Sounds/ScenarioBGM.csv";
    public const string SOUNDS_PATH = "Sounds/ScenarioSE.csv";

    private const string VoiceFolder = "Sounds/Voice/";

    private readonly Dictionary<string, string> music;
    private readonly Dictionary<string, string> sounds;

    /// <param name="load">Gives the text of a table.</param>
    public ScenarioStock(Func<string, string> load)
    {
        Speakers = Read(load, SPEAKERS_PATH).ToDictionary(
            static line => line.GetString("Name"), static line => new ScenarioSpeaker(line.GetString("Picture"), line.GetString("Moods")));
        music = Read(load, MUSIC_PATH).Where(static line => line.GetString("Id").Length > 0)
            .ToDictionary(static line => line.GetString("Id"), static line => "Sounds/BGM/" + line.GetString("FileName"));
        sounds = Read(load, SOUNDS_PATH).ToDictionary(static line => line.GetString("Id"), static line => "Sounds/SE/" + line.GetString("SE"));
    }

    public IReadOnlyDictionary<string, ScenarioSpeaker> Speakers { get; }

    /// <summary>The sound's file; null for one that nobody has heard of. Voices are named by their files.</summary>
    public string? FindSound(ScenarioSoundGroup group, string label) => group switch
    {
        ScenarioSoundGroup.Voice => VoiceFolder + label,
        ScenarioSoundGroup.Se => sounds.GetValueOrDefault(label),
        _ => music.GetValueOrDefault(label),
    };

    private static IReadOnlyList<CSVReader.CSVLine> Read(Func<string, string> load, string path) => new CSVReader(path, load(path), false).Lines;
}

/// <param name="Picture">Calm and whole; empty for whom nobody has drawn.</param>
/// <param name="Moods">The faces that lie over it, up to the name of the mood.</param>
public sealed record ScenarioSpeaker(string Picture, string Moods)
{
    /// <summary>Null for the calm one, which the picture has already.</summary>
    public string? GetFace(ScenarioMood mood) => mood == ScenarioMood.Calm ? null : Moods + mood.ToString().ToLowerInvariant();
}
