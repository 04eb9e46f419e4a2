using Tovari.Engine;

namespace Tovari;

/// <summary>Every sound that the game knows, by what happens.</summary>
public partial class SoundCatalogue
{
    /// <summary>By the names of <see cref="BGMClips"/> and <see cref="LocalBGMClips"/>.</summary>
    public Dictionary<string, BGMInfo> Music { get; } = [];

    public Dictionary<string, BGMInfo> ScenarioMusic { get; } = [];

    public Dictionary<SEClips, SEInfo> Common { get; } = [];

    public Dictionary<string, SEInfo> Scenario { get; } = [];

    public Dictionary<AudioSourceType, AudioSourceInfo> AudioSources { get; } = [];

    public Dictionary<SoundScene, SoundSceneInfo> Scenes { get; } = [];

    public Dictionary<ReinforcementSEType, SEInfo> Reinforcements { get; private set; } = [];

    /// <summary>What the title needs.</summary>
    public void LoadLocal()
    {
        LoadSettings("LocalData/");
        ReadMusic<LocalBGMClips>("LocalData/Sounds/LocalBGMSettings");
        ReadCommon("LocalData/Sounds/LocalSystemSE");
    }

    /// <summary>Adds all others. What both tables have is taken from these.</summary>
    public void Load()
    {
        ReadMusic<BGMClips>("Sounds/BGMSettings.csv");
        ReadCommon("Sounds/SystemSE.csv");
        LoadOwners();
        foreach (var (key, piece) in ReadMusic("Sounds/ScenarioBGM.csv"))
            ScenarioMusic[key] = piece;
        foreach (var (key, info) in ReadSystem("Sounds/ScenarioSE.csv"))
            Scenario[key] = info;
        Reinforcements = ReadReinforcements("Sounds/ReinforcementSE.csv");
    }

    public void LoadSettings(string basePath)
    {
        foreach (var record in SoundRecord.ReadList(basePath + "Sounds/SoundSceneSettings.csv", "Scene", nameof(SoundSceneInfo)))
        {
            var scene = SoundSceneInfo.Read(record.Lines[0]);
            Scenes[scene.Scene] = scene;
        }
        foreach (var record in SoundRecord.ReadList(basePath + "Sounds/AudioSourceSettings.csv", "AudioSource", nameof(AudioSourceInfo)))
        {
            var source = AudioSourceInfo.Read(record.Lines[0]);
            AudioSources[source.Type] = source;
        }
    }

    private void ReadMusic<TClip>(string path) where TClip : struct, Enum
    {
        DebugLog.Log("local path: " + path);
        var pieces = ReadMusic(path);
        foreach (var clip in Enum.GetNames<TClip>())
        {
            if (pieces.TryGetValue(clip, out var piece))
                Music[clip] = piece;
            else
                LogService.LogWarning("Unknown bgm type: " + clip);
        }
    }

    private static Dictionary<string, BGMInfo> ReadMusic(string path)
    {
        var pieces = new Dictionary<string, BGMInfo>();
        foreach (var (key, record) in SoundRecord.ReadDictionary(path, nameof(BGMInfo)))
        {
            pieces[key] = new BGMInfo(key);
            record.Lines.ForEach(pieces[key].AddInfo);
        }
        return pieces;
    }

    private void ReadCommon(string path)
    {
        var infos = ReadSystem(path);
        foreach (var clip in Enum.GetValues<SEClips>())
        {
            if (infos.TryGetValue(clip.ToString(), out var info))
                Common[clip] = info;
        }
    }

    private static Dictionary<string, SEInfo> ReadSystem(string path)
    {
        var infos = new Dictionary<string, SEInfo>();
        foreach (var (key, record) in SoundRecord.ReadDictionary(path, "SystemSoundInfo"))
        {
            infos[key] = new SEInfo(record.Lines[0], "SE", "Sounds/SE/", false);
            if (infos[key].Volume == 0)
                DebugLog.LogWarning("SystemSoundInfo.ctr :: Zero Value 'Volume'" + key);
        }
        return infos;
    }

    private static Dictionary<ReinforcementSEType, SEInfo> ReadReinforcements(string path)
    {
        // The table writes FOOTSTEPS as Footsteps.
        var types = Enum.GetValues<ReinforcementSEType>().ToDictionary(static type => type.ToString()[..1] + type.ToString()[1..].ToLowerInvariant());
        var sounds = new Dictionary<ReinforcementSEType, SEInfo>();
        foreach (var record in SoundRecord.ReadList(path, "Id", "ReinforcementSoundInfo"))
        {
            SEInfo? own = null;
            foreach (var line in record.Lines.Where(static line => !SEInfo.IsMute(line)))
            {
                var key = line.GetString("Id");
                if (!types.TryGetValue(key, out var type))
                    LogService.LogWarning($"ReinforcementSoundInfo : UnknownType ({key})");
                else if (own != null)
                    line.ThrowException($"ReinforcementSoundInfo : Duplicated Key ({type})");
                else
                    sounds[type] = own = new SEInfo(line, "FileName", "Sounds/SE/", false);
            }
        }
        return sounds;
    }
}
