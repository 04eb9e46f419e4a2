/*
 * Holds the sound tables and fills them in two stages. LoadTitleScreenSounds reads the built-in
 * tables first. Later, Read fills a separate catalogue with the full tables, and Add merges it
 * into the one in use, so that the slow part can run on another thread and only the merge needs
 * the main thread. The settings for scenes and audio sources take their own path through
 * LoadScenesAndAudioSources and aren't touched by Read or Add.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Contains the tables of music, effects and voices, and the settings for sound scenes and audio sources.</summary>
public partial class SoundCatalogue
{
    private const string BGMSettingsPath = "Sounds/BGMSettings.csv";
    private const string SystemSEPath = "Sounds/SystemSE.csv";
    private const string ScenarioBGMPath = "Sounds/ScenarioBGM.csv";
    private const string ScenarioSEPath = "Sounds/ScenarioSE.csv";
    private const string ReinforcementSEPath = "Sounds/ReinforcementSE.csv";

    /// <summary>The keys are the names of <see cref="BGMClips"/> and <see cref="LocalBGMClips"/>.</summary>
    public Dictionary<string, BGMInfo> Music { get; } = [];

    /// <summary>
    /// The keys come straight from the table and aren't checked against an enum. Empty until Add
    /// takes over the full tables.
    /// </summary>
    public Dictionary<string, BGMInfo> ScenarioMusic { get; private set; } = [];

    /// <summary>
    /// A clip without a row in the tables has no entry, so a lookup must allow for a missing key.
    /// </summary>
    public Dictionary<SEClips, SEInfo> CommonSounds { get; } = [];

    public Dictionary<string, SEInfo> ScenarioSounds { get; private set; } = [];

    public Dictionary<AudioSourceType, AudioSourceInfo> AudioSources { get; } = [];

    public Dictionary<SoundScene, SoundSceneInfo> Scenes { get; } = [];

    public Dictionary<ReinforcementSEType, SEInfo> Reinforcements { get; private set; } = [];

    /// <summary>Loads the sounds of the title screen, and the settings for scenes and audio sources.</summary>
    public void LoadTitleScreenSounds()
    {
        // SoundManager.Create relies on this having run before it adds its sources: it takes their
        // volume from AudioSources and uses 0 if there is no entry.
        LoadScenesAndAudioSources("LocalData/");
        const string music = "LocalData/Sounds/LocalBGMSettings";
        const string common = "LocalData/Sounds/LocalSystemSE";
        var files = new SoundFiles(music, common);
        // Checks only the names in LocalBGMClips, so the music that comes with the full tables
        // causes no warnings at this stage.
        ReadMusic<LocalBGMClips>(files, music);
        ReadCommonSounds(files, common);
    }

    /// <summary>Loads all other sounds. They replace those of the title screen that have the same name.</summary>
    public void Load()
    {
        // Reading into a separate catalogue means that an exception in any table leaves the
        // current one unchanged, because Add isn't reached.
        var all = new SoundCatalogue();
        all.Read(OpenFiles());
        Add(all);
    }

    /// <summary>Opens the files for <see cref="Read"/>.</summary>
    public static SoundFiles OpenFiles()
        => new(BGMSettingsPath, SystemSEPath, UnitSEPath, GeneralSEPath, BuildingSEPath, SpellSEPath, BranchSEPath, SkillSEPath, ScenarioBGMPath, ScenarioSEPath, ReinforcementSEPath);

    /// <summary>Fills an empty catalogue. Can be called on any thread.</summary>
    public void Read(SoundFiles files)
    {
        // Writes only to this instance, which is why it can run on any thread as long as no other
        // code uses the instance yet.
        ReadMusic<BGMClips>(files, BGMSettingsPath);
        ReadCommonSounds(files, SystemSEPath);
        LoadOwnerSounds(files);
        ScenarioMusic = ReadMusic(files, ScenarioBGMPath);
        ScenarioSounds = ReadSoundEffects(files, ScenarioSEPath);
        Reinforcements = ReadReinforcements(files, ReinforcementSEPath);
    }

    /// <summary>Takes over the sounds of another catalogue. Existing music and common sounds with other keys remain.</summary>
    public void Add(SoundCatalogue other)
    {
        // Merges entry by entry, because the other catalogue lacks the names in LocalBGMClips:
        // replacing the whole dictionary would lose StartLoading, for example. The dictionaries
        // assigned below are shared with the other catalogue, not copied, so it shouldn't be
        // filled again afterwards.
        foreach (var (key, piece) in other.Music)
            Music[key] = piece;
        foreach (var (key, info) in other.CommonSounds)
            CommonSounds[key] = info;
        (ScenarioMusic, ScenarioSounds, Reinforcements) = (other.ScenarioMusic, other.ScenarioSounds, other.Reinforcements);
        (Units, Generals, Buildings) = (other.Units, other.Generals, other.Buildings);
        (Spells, Branches, Skills) = (other.Spells, other.Branches, other.Skills);
    }

    /// <summary>
    /// With "LocalData/" this reads LocalData/Sounds/SoundSceneSettings.csv, with an empty path
    /// Sounds/SoundSceneSettings.csv. A second call overwrites entries with the same key and keeps
    /// the rest. It must come before LoadAudioMixer, which looks up each source's mixer group in
    /// AudioSources.
    /// </summary>
    public void LoadScenesAndAudioSources(string basePath)
    {
        var (scenes, sources) = (basePath + "Sounds/SoundSceneSettings.csv", basePath + "Sounds/AudioSourceSettings.csv");
        var files = new SoundFiles(scenes, sources);
        foreach (var record in SoundRecord.ReadList(files, scenes, "Scene", nameof(SoundSceneInfo)))
        {
            // Only the first line of a record counts; further lines with the same key are ignored.
            var scene = SoundSceneInfo.Read(record.Lines[0]);
            Scenes[scene.Scene] = scene;
        }
        foreach (var record in SoundRecord.ReadList(files, sources, "AudioSource", nameof(AudioSourceInfo)))
        {
            var source = AudioSourceInfo.Read(record.Lines[0]);
            AudioSources[source.Type] = source;
        }
    }

    private void ReadMusic<TClip>(SoundFiles files, string path) where TClip : struct, Enum
    {
        DebugLog.Log("local path: " + path);
        var pieces = ReadMusic(files, path);
        // Goes through the enum, not the table: a clip without a record is logged and keeps any
        // earlier entry, while a record whose key isn't in the enum is dropped without a message.
        foreach (var clip in Enum.GetNames<TClip>())
        {
            if (pieces.TryGetValue(clip, out var piece))
                Music[clip] = piece;
            else
                LogService.LogWarning("Unknown bgm type: " + clip);
        }
    }

    private static Dictionary<string, BGMInfo> ReadMusic(SoundFiles files, string path)
    {
        var pieces = new Dictionary<string, BGMInfo>();
        foreach (var (key, record) in SoundRecord.ReadDictionary(files, path, nameof(BGMInfo)))
        {
            pieces[key] = new BGMInfo(key);
            // Each line adds an intro or a loop to the part named in its AudioSource column. Two
            // lines for BASE_BGM, Intro and Loop, thus give one part with both files.
            record.Lines.ForEach(pieces[key].AddInfo);
        }
        return pieces;
    }

    private void ReadCommonSounds(SoundFiles files, string path)
    {
        var infos = ReadSoundEffects(files, path);
        // Unlike for music, a clip without a record isn't logged.
        foreach (var clip in Enum.GetValues<SEClips>())
        {
            if (infos.TryGetValue(clip.ToString(), out var info))
                CommonSounds[clip] = info;
        }
    }

    private static Dictionary<string, SEInfo> ReadSoundEffects(SoundFiles files, string path)
    {
        var infos = new Dictionary<string, SEInfo>();
        foreach (var (key, record) in SoundRecord.ReadDictionary(files, path, "SystemSoundInfo"))
        {
            // The file name is in the column SE, so SEInfo takes the one for the higher pitch from
            // PitchUpSE. An entry of "tap" becomes "Sounds/SE/tap".
            infos[key] = new SEInfo(record.Lines[0], "SE", "Sounds/SE/", false);
            // SEInfo also sets the volume to 0 if the column can't be read as a number. The sound
            // is kept either way.
            if (infos[key].Volume == 0)
                DebugLog.LogWarning("SystemSoundInfo.ctr :: Zero Value 'Volume'" + key);
        }
        return infos;
    }

    private static Dictionary<ReinforcementSEType, SEInfo> ReadReinforcements(SoundFiles files, string path)
    {
        // The table contains the name FOOTSTEPS as Footsteps, for example.
        var types = Enum.GetValues<ReinforcementSEType>().ToDictionary(static type => type.ToString()[..1] + type.ToString()[1..].ToLowerInvariant());
        var sounds = new Dictionary<ReinforcementSEType, SEInfo>();
        foreach (var record in SoundRecord.ReadList(files, path, "Id", "ReinforcementSoundInfo"))
        {
            // Reset for each record and set by its first usable line. A second line with a known
            // type then raises an exception, whereas lines with unknown types are logged and don't
            // count.
            SEInfo? info = null;
            // Silent lines are removed first, so they never count as duplicates, and a record with
            // nothing else leaves its type without an entry.
            foreach (var line in record.Lines.Where(static line => !SEInfo.IsMute(line)))
            {
                var key = line.GetString("Id");
                if (!types.TryGetValue(key, out var type))
                    LogService.LogWarning($"ReinforcementSoundInfo : UnknownType ({key})");
                else if (info != null)
                    line.ThrowException($"ReinforcementSoundInfo : Duplicated Key ({type})");
                else
                    sounds[type] = info = new SEInfo(line, "FileName", "Sounds/SE/", false);
            }
        }
        return sounds;
    }
}
