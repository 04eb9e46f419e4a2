using Tovari.Engine;

namespace Tovari;

/// <summary>Every sound that the game knows, by what happens.</summary>
public class SoundCatalogue
{
    /// <summary>In place of a file: nothing sounds.</summary>
    private const string MUTE = "_mute";

    /// <summary>The tables call some voices otherwise.</summary>
    private static readonly Dictionary<string, string> typeNames = new()
    {
        ["BattleThumnail"] = nameof(UnitSEType.SummonVoice),
        ["Win"] = nameof(UnitSEType.WinVoice),
        ["Details"] = nameof(UnitSEType.DetailsVoice),
    };

    /// <summary>By the names of <see cref="BGMClips"/> and <see cref="LocalBGMClips"/>.</summary>
    public Dictionary<string, BGMInfo> Music { get; } = [];

    public Dictionary<string, BGMInfo> ScenarioMusic { get; } = [];

    public Dictionary<SEClips, SEInfo> Common { get; } = [];

    public Dictionary<string, SEInfo> Scenario { get; } = [];

    public Dictionary<AudioSourceType, AudioSourceInfo> AudioSources { get; } = [];

    public Dictionary<SoundScene, SoundSceneInfo> Scenes { get; } = [];

    /// <summary>By the id of the card's type.</summary>
    public Dictionary<(int, UnitSEType), List<SEInfo>> Units { get; private set; } = [];

    public Dictionary<(int, GeneralSEType), List<SEInfo>> Generals { get; private set; } = [];

    /// <summary>By the name of the building's template.</summary>
    public Dictionary<(string, BuildingSEType), List<SEInfo>> Buildings { get; private set; } = [];

    public Dictionary<(int, SpellSEType), List<SEInfo>> Spells { get; private set; } = [];

    public Dictionary<(CardBranch, BranchSEType), List<SEInfo>> Branches { get; private set; } = [];

    public Dictionary<(string, SkillSEType), List<SEInfo>> Skills { get; private set; } = [];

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
        Units = ReadTypes("Sounds/UnitSE.csv", "Id", int.Parse, static (UnitSEType type) => type is UnitSEType.SummonVoice or UnitSEType.WinVoice
            or UnitSEType.DetailsVoice or UnitSEType.Select or UnitSEType.Skill or UnitSEType.Get or UnitSEType.Up or UnitSEType.EventChallenge);
        Generals = ReadTypes("Sounds/GeneralSE.csv", "Id", int.Parse, static (GeneralSEType type) => type != GeneralSEType.AbilityReinforceSE);
        Buildings = TakeLast(ReadTypes("Sounds/BuildingSE.csv", "Key", static key => key, static (BuildingSEType _) => false));
        Spells = TakeLast(ReadTypes("Sounds/SpellSE.csv", "Id", int.Parse, static (SpellSEType _) => false));
        Branches = ReadTypes("Sounds/BranchSE.csv", "Branch", Enum.Parse<CardBranch>, static (BranchSEType _) => false);
        foreach (var (key, piece) in ReadMusic("Sounds/ScenarioBGM.csv"))
            ScenarioMusic[key] = piece;
        foreach (var (key, info) in ReadSystem("Sounds/ScenarioSE.csv"))
            Scenario[key] = info;
        Skills = ReadTypes("Sounds/SkillSE.csv", "Id", static key => key, static (SkillSEType _) => false);
        Reinforcements = ReadReinforcements("Sounds/ReinforcementSE.csv");
    }

    public void LoadSettings(string basePath)
    {
        foreach (var (_, line) in Read(basePath + "Sounds/SoundSceneSettings.csv", "Scene"))
        {
            var scene = SoundSceneInfo.Read(line);
            Scenes[scene.Scene] = scene;
        }
        foreach (var (_, line) in Read(basePath + "Sounds/AudioSourceSettings.csv", "AudioSource"))
        {
            var source = AudioSourceInfo.Read(line);
            AudioSources[source.Type] = source;
        }
    }

    private void ReadMusic<TClip>(string path) where TClip : struct, Enum
    {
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
        foreach (var (key, line) in Read(path, "Id"))
        {
            if (!pieces.TryGetValue(key, out var piece))
                pieces[key] = piece = new BGMInfo(key);
            piece.AddInfo(line);
        }
        return pieces;
    }

    private void ReadCommon(string path)
    {
        foreach (var (key, info) in ReadSystem(path))
        {
            if (Enum.TryParse<SEClips>(key, out var clip))
                Common[clip] = info;
        }
    }

    private static Dictionary<string, SEInfo> ReadSystem(string path)
    {
        var infos = new Dictionary<string, SEInfo>();
        foreach (var (key, line) in Read(path, "Id"))
        {
            if (infos.TryAdd(key, new SEInfo(line, "SE", "Sounds/SE/", false)) && infos[key].Volume == 0)
                LogService.LogWarning("SystemSoundInfo.ctr :: Zero Value 'Volume'" + key);
        }
        return infos;
    }

    private static Dictionary<(TOwner, TType), List<SEInfo>> ReadTypes<TOwner, TType>(
        string path, string keyColumn, Func<string, TOwner> parseOwner, Func<TType, bool> isVoice) where TType : struct, Enum
    {
        var sounds = new Dictionary<(TOwner, TType), List<SEInfo>>();
        foreach (var (key, line) in Read(path, keyColumn))
        {
            if (line.GetString("FileName") == MUTE)
                continue;
            var text = line.GetString("Type");
            if (!Enum.TryParse<TType>(typeNames.GetValueOrDefault(text, text), out var type))
            {
                LogService.LogWarning($"{typeof(TType).Name.Replace("SEType", "SoundInfo")} : UnknownType ({text})");
                continue;
            }
            var owner = (parseOwner(key), type);
            if (!sounds.TryGetValue(owner, out var infos))
                sounds[owner] = infos = [];
            infos.Add(new SEInfo(line, "FileName", isVoice(type) ? "Sounds/Voice/" : "Sounds/SE/", type is BuildingSEType.Loop));
        }
        return sounds;
    }

    /// <summary>Buildings and spells have one sound for each event, where the others have all that the table lists.</summary>
    private static Dictionary<TKey, List<SEInfo>> TakeLast<TKey>(Dictionary<TKey, List<SEInfo>> sounds) where TKey : notnull
        => sounds.ToDictionary(static entry => entry.Key, static entry => entry.Value[^1..]);

    private static Dictionary<ReinforcementSEType, SEInfo> ReadReinforcements(string path)
    {
        var sounds = new Dictionary<ReinforcementSEType, SEInfo>();
        foreach (var (key, line) in Read(path, "Id"))
        {
            if (line.GetString("FileName") == MUTE)
                continue;
            if (!Enum.TryParse<ReinforcementSEType>(key, ignoreCase: true, out var type))
                LogService.LogWarning($"ReinforcementSoundInfo : UnknownType ({key})");
            else if (!sounds.TryAdd(type, new SEInfo(line, "FileName", "Sounds/SE/", false)))
                line.ThrowException($"ReinforcementSoundInfo : Duplicated Key ({type})");
        }
        return sounds;
    }

    /// <summary>The rows of a table. One without a key belongs to the record above it.</summary>
    private static List<(string Key, CSVReader.CSVLine Line)> Read(string path, string keyColumn)
    {
        var file = Resources2.Load<TextAsset>(path, allowNull: false)!;
        var lines = new CSVReader(path, file.Text, false).Lines;
        Resources2.Release(file);
        var rows = new List<(string, CSVReader.CSVLine)>();
        var known = new HashSet<string>();
        var current = "";
        foreach (var line in lines)
        {
            if (line.GetString(keyColumn) is var key && key != "" && key != current)
            {
                current = key;
                if (!known.Add(key))
                    line.ThrowException($"{key} stands in two places");
            }
            if (current == "")
                LogService.LogWarning($"{path} : 無効な行を取得（最初の行だけど{keyColumn}がない？）");
            else
                rows.Add((current, line));
        }
        return rows;
    }
}

public enum UnitSEType
{
    Attack,
    ShellHit,
    SummonVoice,
    WinVoice,
    DetailsVoice,
    SummonUnit,
    AddDamage,
    Select,
    Skill,
    SkillSE,
    Get,
    Up,
    EventChallenge,
    ShellLaunch,
}

public enum GeneralSEType
{
    Assault,
    AbilityReinforce,
    AbilityReinforceSE,
    Unlock,
}

public enum BuildingSEType
{
    Show,
    Attack,
    Impact,
    Loop,
    Touch,
    Get,
    Rob,
    Damage,
    Annul,
}

public enum SpellSEType
{
    Invoke,
}

public enum BranchSEType
{
    SummonUnit,
    DeployPlatoon,
    Attack,
    AddDamage,
    AddDamageStone,
    AddDamageWood,
    AddDamageStoneAndWood,
    ShellHit,
    DamagedUnit,
    DestroyUnit,
    SummonSkillVoiceS,
    SummonSkillVoiceM,
    SummonSkillVoiceL,
    SummonSkillMoveS,
    SummonSkillMoveM,
    SummonSkillMoveL,
    StatusPoison,
    PowerUp,
    Revival_first,
    Revival_second,
    HeavyAttack,
    ShellLaunch,
}

public enum SkillSEType
{
    Start,
    Charge,
    Impact,
}
