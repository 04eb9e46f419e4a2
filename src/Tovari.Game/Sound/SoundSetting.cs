namespace Tovari;

public enum SoundType
{
    BGM,
    SE,
    Voice,
}

/// <summary>Which kinds of sound the player wants to hear.</summary>
[WireType]
public class SoundSetting
{
    private readonly Dictionary<SoundType, SoundTypeSetting> typeSettings = Enum.GetValues<SoundType>().ToDictionary(type => type, _ => new SoundTypeSetting());

    public Dictionary<SoundType, SoundTypeSetting> TypeSettings => typeSettings;
}

[WireType]
public class SoundTypeSetting
{
    public bool EnableMute;
}
