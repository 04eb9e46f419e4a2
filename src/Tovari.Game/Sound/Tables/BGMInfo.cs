namespace Tovari;

public enum BGMClips
{
    Field,
    Battle,
    PreBattle,
    BattleWin,
    BattleLose,
    Explorer,
    Tutorial_StorySummary,
    EventBattle,
    EventPreBattle,
    FieldEvening,
    Shop,

    /// <summary>For the last stage of each main story chapter.</summary>
    CastleBattle,
    BattleHurry,
}

/// <summary>Music that is available before the content is loaded.</summary>
public enum LocalBGMClips
{
    StartLoading,
    Tutorial_StartLoading,
}

/// <summary>A piece of music. It has up to two parts, the music itself and ambient sounds. Each part can have an intro and a loop.</summary>
public class BGMInfo(string label)
{
    public string Label => label;

    public Dictionary<AudioSourceType, BGMAudioSourceInfo> AudioSourceInfos { get; } = [];

    public void AddInfo(CSVReader.CSVLine line)
    {
        var source = Enum.Parse<AudioSourceType>(line.GetString("AudioSource"));
        if (!AudioSourceInfos.TryGetValue(source, out var part))
            AudioSourceInfos[source] = part = new BGMAudioSourceInfo { IsInternal = line.GetBool("Internal") };
        var file = "Sounds/BGM/" + line.GetString("FileName");
        line.GetFloat("Volume", out var volume);
        switch (line.GetString("Type"))
        {
            case "Intro" when !part.HasIntro:
                (part.IntroFileName, part.IntroVolume) = (file, volume);
                break;
            case "Loop" when !part.HasLoop:
                (part.LoopFileName, part.LoopVolume) = (file, volume);
                break;
            case "Intro" or "Loop":
                LogService.LogWarning($"Already exists BGM({line.GetString("Type").ToLowerInvariant()}): {label},{source}");
                break;
            default:
                LogService.LogWarning("BGMInfo : UnknownType");
                break;
        }
    }
}

/// <summary>The files for one part of a <see cref="BGMInfo"/>: the music itself or the ambient sounds.</summary>
public class BGMAudioSourceInfo
{
    public string IntroFileName { get; set; } = "";
    public float IntroVolume { get; set; }
    public string LoopFileName { get; set; } = "";
    public float LoopVolume { get; set; }

    /// <summary>Whether the files are in <c>LocalData</c>, which is available before any download.</summary>
    public bool IsInternal { get; set; }

    public bool HasIntro => IntroFileName != "";

    public bool HasLoop => LoopFileName != "";
}
