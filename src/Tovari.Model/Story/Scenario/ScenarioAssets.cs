namespace Tovari;

/// <summary>The speakers and sounds of scenes, by the names that the scenes use.</summary>
public sealed class ScenarioAssets
{
    public const string SPEAKER_TABLE_PATH = "Stories/Speakers.csv";
    public const string MUSIC_TABLE_PATH = "Sounds/ScenarioBGM.csv";
    public const string SOUND_EFFECT_TABLE_PATH = "Sounds/ScenarioSE.csv";

    private const string VoiceFolder = "Sounds/Voice/";

    // Also contains the ambience.
    private readonly Dictionary<string, string> musicPaths;
    private readonly Dictionary<string, string> soundEffectPaths;

    /// <param name="load">Returns the text of a CSV file.</param>
    public ScenarioAssets(Func<string, string> load)
    {
        Speakers = Read(load, SPEAKER_TABLE_PATH).ToDictionary(
            static line => line.GetString("Name"), static line => new ScenarioSpeaker(line.GetString("Picture"), line.GetString("Moods")));
        musicPaths = Read(load, MUSIC_TABLE_PATH).Where(static line => line.GetString("Id").Length > 0)
            .ToDictionary(static line => line.GetString("Id"), static line => "Sounds/BGM/" + line.GetString("FileName"));
        soundEffectPaths = Read(load, SOUND_EFFECT_TABLE_PATH).ToDictionary(static line => line.GetString("Id"), static line => "Sounds/SE/" + line.GetString("SE"));
    }

    public IReadOnlyDictionary<string, ScenarioSpeaker> Speakers { get; }

    /// <summary>Returns the path of a sound; null if its label isn't in the table. Voices have no table: their label is the file name.</summary>
    public string? FindSoundPath(ScenarioSoundGroup group, string label) => group switch
    {
        ScenarioSoundGroup.Voice => VoiceFolder + label,
        ScenarioSoundGroup.Se => soundEffectPaths.GetValueOrDefault(label),
        _ => musicPaths.GetValueOrDefault(label),
    };

    private static IReadOnlyList<CSVReader.CSVLine> Read(Func<string, string> load, string path) => new CSVReader(path, load(path), false).Lines;
}

/// <param name="PicturePath">The path of the whole picture, with a calm face; empty if there is none.</param>
/// <param name="FacePathPrefix">The path of the other faces, without the name of the mood at its end. They are drawn over the picture.</param>
public sealed record ScenarioSpeaker(string PicturePath, string FacePathPrefix)
{
    /// <summary>Returns the path of the face for a mood; null for the calm one, which is part of the picture.</summary>
    public string? GetFacePath(ScenarioMood mood) => mood == ScenarioMood.Calm ? null : FacePathPrefix + mood.ToString().ToLowerInvariant();
}
