namespace Tovari;

/// <summary>The types of sound that the player can mute: background music, sound effects and voices.</summary>
public enum SoundType
{
    BGM,
    SE,
    Voice,
}

/// <summary>Stores which types of sound the player has muted.</summary>
[WireType]
public class SoundSetting
{
    internal static readonly string[] Filenames = ["ss.dat"];

    private readonly Dictionary<SoundType, SoundTypeSetting> typeSettings = Enum.GetValues<SoundType>().ToDictionary(type => type, _ => new SoundTypeSetting());

    public Dictionary<SoundType, SoundTypeSetting> TypeSettings => typeSettings;

    /// <summary>Loads the settings from this machine. By default, nothing is muted.</summary>
    public static SoundSetting Load()
    {
        if (FileUtils.LoadLatestFile(Filenames) is { } data
            && SerializeUtils.DeserializeObject<SoundSetting>(new MemoryStream(data), out var setting))
        {
            setting!.Log("サウンド設定");
            return setting;
        }
        var defaultSetting = new SoundSetting();
        defaultSetting.Save();
        return defaultSetting;
    }

    public void Save()
    {
        FileUtils.SaveLatestFile(Filenames, SerializeUtils.GetByteArray(this));
        Log("サウンド設定変更");
    }

    private void Log(string tag)
        => LogService.LogOnClient(tag + string.Concat(TypeSettings.Select(static entry => $" {entry.Key}:{entry.Value.EnableMute}")));
}

[WireType]
public class SoundTypeSetting
{
    /// <summary>Whether the player has muted this type of sound.</summary>
    public bool EnableMute;
}
